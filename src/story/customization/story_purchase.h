#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "economy/memberships/free_choices.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

// Something to wear or to take that the story offers at this place for diamonds.
struct StoryPurchase {
    PaidChoiceKind kind = PaidChoiceKind::None;
    int place = 0;  // in the offer
    std::string_view kindName;
    std::string item;
    int price = 0;
};

// What a member has in place of a price; none: it costs diamonds.
std::optional<FreeChoices::Count> GetMemberPrice();

class GameBook;
enum class Payment { Refused, FreeForMember, Paid };

// What is had is remembered with the book and costs nothing when the reader comes here again. Refused: too few
// diamonds.
Payment Buy(GameBook& book, const StoryPurchase& purchase, const std::string& source);
bool WasBought(const GameBook& book, PaidChoiceKind kind, int place);

}  // namespace Quenvel
