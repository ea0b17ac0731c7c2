#pragma once

#include "economy/rewards/reward_service.h"

// Seven presents, at most one a day. If the player misses a day, the next present waits.
namespace Quenvel::SevenDays {

// The presents for this player, at most seven. Members get twice the diamonds and tickets.
std::vector<LimitedOfferReward> Week();
bool IsRunning();   // false once all presents are collected
bool CanCollect();  // whether today's present can still be collected
std::vector<Reward> Today();

// Gives today's present, if there is one.
void Collect(Outcome outcome);

}  // namespace Quenvel::SevenDays
