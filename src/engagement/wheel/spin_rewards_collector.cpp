#include "engagement/wheel/spin_rewards_collector.h"

#include "core/config/remote_config_provider.h"
#include "core/logging/logger.h"
#include "userdata/stored.h"

namespace Quenvel::SpinRewardsCollector {

namespace {

constexpr struct {
    std::string_view itemName;
    RewardType reward;
} rewardNames[] = {{"gems", RewardType::Diamond},
                   {"ticket", RewardType::Ticket},
                   {"unlimRead", RewardType::UnlimitedReader},
                   {"noAd", RewardType::AdFree}};

// A sector without a reward never comes up.
int ChanceOf(const SpinRewardData& sector) { return CreateReward(sector) ? std::max(0, sector.chance) : 0; }

}  // namespace

std::vector<SpinRewardData> GetWheelData(bool golden) {
    const auto wheels = RemoteConfigProvider::GetOrDefault<AllSpinsData>(keys::DailySpinerDrop);
    std::vector<SpinRewardData> sectors = golden ? wheels.luxuryWheelData : wheels.defaultWheelData;
    if (sectors.size() != sectorsCount) {
        if (!sectors.empty()) spdlog::error("A wheel has {} sectors instead of {}", sectors.size(), sectorsCount);
        sectors.resize(sectorsCount);
    }
    return sectors;
}

std::optional<Reward> CreateReward(const SpinRewardData& sector) {
    for (const auto& [itemName, reward] : rewardNames)
        if (itemName == sector.itemName && sector.count > 0) return Reward{reward, "", sector.count};
    return std::nullopt;
}

int PickSectorIndex(const std::vector<SpinRewardData>& sectors, int number) {
    for (std::size_t i = 0; i < sectors.size(); ++i) {
        number -= ChanceOf(sectors[i]);
        if (number < 0) return static_cast<int>(i);
    }
    return 0;
}

int SumOfChances(const std::vector<SpinRewardData>& sectors) {
    int sum = 0;
    for (const SpinRewardData& sector : sectors) sum = Sum(sum, ChanceOf(sector));
    return sum;
}

}  // namespace Quenvel::SpinRewardsCollector
