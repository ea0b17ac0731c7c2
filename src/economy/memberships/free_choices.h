#pragma once

#include <string>

// Paid answers that a membership gives away.
namespace Quenvel::FreeChoices {

// Two memberships have a stock of them that is filled up each day.
enum class Stock { ExpensiveVip, Vip2Tiers };

bool HasAny(Stock stock);
// Takes one for this answer. False when none is left.
bool TryUse(Stock stock, const std::string& answer);

// All of them are free in the first week of premium access.
bool AreAllFree();

}  // namespace Quenvel::FreeChoices
