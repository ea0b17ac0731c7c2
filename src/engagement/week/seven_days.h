#pragma once

#include "economy/rewards/reward_service.h"

// Seven presents, one on each day on which the player comes and takes it. Missed days cost nothing.
namespace Quenvel::SevenDays {

// What they bring this player, at most seven: members get twice the diamonds and tickets.
std::vector<LimitedOfferReward> Week();
bool IsRunning();   // not all of them are taken
bool CanCollect();  // and today's is not
std::vector<Reward> Today();

// Gives today's present, if there is one.
void Collect(Outcome outcome);

}  // namespace Quenvel::SevenDays
