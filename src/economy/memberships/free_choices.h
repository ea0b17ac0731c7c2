#pragma once

#include <string>

// Paid choices that are free for members.
namespace Quenvel {

// Published when a player with the cheap VIP tier has used up the regular free choices, and learns of the additional
// ones of the luxury days.
struct LuxuryChoicesRevealedEvent {};

namespace FreeChoices {

// The two kinds of VIP pass have separate stocks of free choices, which are refilled every day.
enum class Stock { ExpensiveVip, Vip2Tiers };

// Returns the text for a membership with this number of free choices, such as "3 free choices a day".
std::string DailyText(int count);

bool HasAny(Stock stock);
// Uses one free choice for this answer. Returns false if none is left.
bool TryUse(Stock stock, const std::string& answer);

// The numbers that are shown to the player. During the luxury days, the stock contains more than the cheap tier
// promises. The additional choices are only shown when the regular ones are used up.
struct Count {
    int left = 0;
    int of = 0;
    bool isUnlimited = false;
};
Count Shown(Stock stock);

// Whether the stock hasn't been refilled today.
bool IsRefillDue(Stock stock);
// Sets the stock to the daily number, whatever was left.
void Refill(Stock stock);
// Removes the free choices if the membership has ended.
void RemoveIfExpired(Stock stock);

// Luxury days: for a while, players with the cheap tier have the benefits of the luxury tier.
void RevealLuxury();  // does nothing if already revealed
int LuxuryDaysLeft();
bool IsLuxuryOver();  // true until `EndLuxury` has restored the cheap tier
void EndLuxury();

// Whether all paid choices are free: in the first week of premium access.
bool AreAllChoicesFree();

}  // namespace FreeChoices

}  // namespace Quenvel
