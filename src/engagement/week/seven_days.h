#pragma once

#include "economy/rewards/reward_service.h"

// The daily rewards: seven in total, at most one a day. If the player misses a day, the next reward waits.
namespace Quenvel::SevenDays {

// The rewards for this player, at most seven. Members get twice the diamonds and tickets.
std::vector<LimitedOfferReward> Week();
bool IsRunning();   // false once all rewards are collected
bool CanCollect();  // whether today's reward can still be collected
std::vector<Reward> Today();

// Gives today's reward, if there is one.
void Collect(Outcome outcome);

}  // namespace Quenvel::SevenDays
