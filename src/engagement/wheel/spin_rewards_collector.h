#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

// One sector of a wheel, as it is configured.
struct SpinRewardData {
    std::string itemName;  // "gems", "ticket", "unlimRead", "noAd"; "coins" and unknown names have no reward
    int count = 0;
    int chance = 0;  // relative to the other sectors
};
BOOST_DESCRIBE_STRUCT(SpinRewardData, (), (itemName, count, chance))

struct AllSpinsData {
    std::vector<SpinRewardData> defaultWheelData;
    std::vector<SpinRewardData> luxuryWheelData;
};
BOOST_DESCRIBE_STRUCT(AllSpinsData, (), (defaultWheelData, luxuryWheelData))

// The rewards of both wheels, and the choice of a sector.
namespace SpinRewardsCollector {

constexpr int sectorsCount = 8;

std::vector<SpinRewardData> GetWheelData(bool golden);  // always eight
std::optional<Reward> CreateReward(const SpinRewardData& sector);

// Returns the sector for a random number from 0 to below SumOfChances.
int PickSectorIndex(const std::vector<SpinRewardData>& sectors, int number);
int SumOfChances(const std::vector<SpinRewardData>& sectors);  // 0: nothing can be won

}  // namespace SpinRewardsCollector

}  // namespace Quenvel
