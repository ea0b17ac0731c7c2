#pragma once

#include <string>

// Paid answers that a membership gives away.
namespace Quenvel {

// The season ticket of the cheap tier has shown all its free answers of the day; those of the luxury days come to
// light.
struct LuxuryChoicesRevealedEvent {};

namespace FreeChoices {

// Two memberships have a stock of them that is filled up each day.
enum class Stock { ExpensiveVip, Vip2Tiers };

bool HasAny(Stock stock);
// Takes one for this answer. False when none is left.
bool TryUse(Stock stock, const std::string& answer);

// What the player is told of a stock. In luxury days it holds more than the cheap tier's, which come to light only when
// those are used up.
struct Count {
    int left = 0;
    int of = 0;
    bool isUnlimited = false;
};
Count Shown(Stock stock);

// Once a day. It holds so many from then on, whatever was left.
bool IsGrantDue(Stock stock);
void Refill(Stock stock);
// They end with the membership.
void EndIfLapsed(Stock stock);

// The luxury days of the cheap tier.
void RevealLuxury();  // if it is still hidden
int LuxuryDaysLeft();
bool IsLuxuryOver();  // and the cheap tier has still to be put back
void EndLuxury();

// All of them are free in the first week of premium access.
bool AreAllFree();

}  // namespace FreeChoices

}  // namespace Quenvel
