#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "economy/memberships/free_choices.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

class GameBook;

// Something that the story offers for diamonds at the current position: a look or an item.
struct StoryPurchase {
    PaidChoiceKind kind = PaidChoiceKind::None;
    int index = 0;  // in the list of offers
    std::string_view kindName;
    std::string item;
    int price = 0;
    std::string title;  // the name that the player sees
};

// What a member sees instead of a price. Returns nullopt if the player has to pay with diamonds.
std::optional<FreeChoices::Count> GetMemberPrice();

enum class Payment { Refused, FreeForMember, Paid };

// Pays for an item and stores it with the book, so that it is free when the player returns here. Returns `Refused` if
// the player has too few diamonds.
Payment Buy(GameBook& book, const StoryPurchase& purchase, const std::string& source);
// Returns whether the player has bought this look, item or answer at the current position.
bool WasBought(const GameBook& book, PaidChoiceKind kind, int index);

}  // namespace Quenvel
