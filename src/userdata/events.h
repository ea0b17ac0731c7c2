#pragma once

#include <optional>
#include <string>

#include "core/config/pay_segment.h"
#include "userdata/sections/kinds.h"

// Events about the player's data. Analytics report most of them.
namespace Quenvel {

struct SignedInEvent {
    std::string userId;
    bool isNewAccount;
};

// Published after changes from another device of the player were merged into the data. Screens then refresh what isn't
// updated by signals, without interrupting what the player is doing.
struct PlayerDataMergedEvent {};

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
// The player tried to pay a price and didn't have enough diamonds.
struct DiamondsMissingEvent {
    int price;
    SpendingReason reason;
};

// A consequence of the player's choices was saved, at this position of the book.
struct RemAddedEvent {
    std::string bookId;
    int chapter;  // from 0
    int position;
    std::string rem;
};

struct SessionRegisteredEvent {
    int sessionCount;
    int sessionsInDay;
    std::optional<int> firstSessionLength;  // in seconds; set only while no other length is known
    int lastSessionLength;                  // in seconds
};
struct MotivationPointsAddedEvent {
    EmotionsType type;
    int points;
    int total;
};
// Published when the player does something that can advance a challenge.
struct ChallengeActionEvent {
    ChallengeType action = ChallengeType::None;
    std::string bookId;  // only for ReadChapterInBooks
};
struct LargestPurchaseEvent {
    float value;
};
struct PaySegmentChangedEvent {
    PaySegment segment;
};

}  // namespace Quenvel
