#pragma once

#include <optional>
#include <string>

#include "core/config/pay_segment.h"
#include "userdata/sections/kinds.h"

// What the floors above hear of the player's data, over the event bus. Analytics reports most of it.
namespace Quenvel {

struct SignedInEvent {
    std::string userId;
    bool isNewAccount;
};

// Another of the player's phones has changed some of the data. Screens that show more than they follow show it anew,
// and leave alone what the player is doing there.
struct PlayerDataCameInEvent {};

struct CurrencyAddedEvent {
    Currency currency;
    int amount;
};
struct CurrencySpentEvent {
    Currency currency;
    int amount;
    int balance;
    SpendingReason reason;
};
// The balance was smaller than a price.
struct DiamondsMissingEvent {
    int price;
    SpendingReason reason;
};

// A consequence to remember was written, at this place of the book.
struct RemAddedEvent {
    std::string bookId;
    int chapter;  // from 0
    int position;
    std::string rem;
};

struct SessionRegisteredEvent {
    int sessionCount;
    int sessionsInDay;
    std::optional<int> firstSessionLength;  // while only one length is known
    int lastSessionLength;
};
struct MotivationPointsAddedEvent {
    EmotionsType type;
    int points;
    int total;
};
// The player did something that challenges may count.
struct ChallengeActionEvent {
    ChallengeType action = ChallengeType::None;
    std::string bookId;  // of ReadChapterInBooks
};
struct LargestPurchaseEvent {
    float value;
};
struct PaySegmentChangedEvent {
    PaySegment segment;
};

}  // namespace Quenvel
