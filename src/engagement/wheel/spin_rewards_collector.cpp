#include "engagement/wheel/spin_rewards_collector.h"

#include "core/config/remote_config_provider.h"
#include "core/logging/logger.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"

namespace Quenvel::SpinRewardsCollector {

namespace {

constexpr struct {
    std::string_view itemName;
    std::optional<RewardType> reward;
} prizes[] = {{"gems", RewardType::Diamond},
              {"ticket", RewardType::Ticket},
              {"coins", std::nullopt},
              {"unlimRead", RewardType::UnlimitedReader},
              {"noAd", RewardType::AdFree}};

std::string Icon(const Reward& prize) {
    switch (prize.type) {
        case RewardType::Diamond:
            return prize.amount < 10    ? "interface/diamond"
                   : prize.amount < 100 ? "interface/diamonds_1"
                                        : "interface/diamonds_2";
        case RewardType::Ticket: return "interface/ticket";
        default: return KindOf(prize.type).picture(prize.amount);
    }
}

std::string ShortText(const Reward& prize) {
    const std::string amount = std::to_string(prize.amount);
    if (IsCurrency(prize.type)) return amount;
    return Localization::Translate(prize.type == RewardType::AdFree ? "TXT_SPIN_DAYS" : "TXT_SPIN_HOURS", {amount});
}

// What brings nothing never comes up.
int ChanceOf(const SpinRewardData& sector) { return CreateReward(sector) ? std::max(0, sector.chance) : 0; }

}  // namespace

std::vector<SpinRewardData> GetWheelData(bool golden) {
    const auto wheels = RemoteConfigProvider::GetOrDefault<AllSpinsData>(keys::DailySpinerDrop);
    std::vector<SpinRewardData> sectors = golden ? wheels.luxuryWheelData : wheels.defaultWheelData;
    if (sectors.size() != sectorsCount) {
        if (!sectors.empty()) spdlog::error("A wheel has {} sectors in place of {}", sectors.size(), sectorsCount);
        sectors.resize(sectorsCount);
    }
    return sectors;
}

std::vector<SpinSectorView> BuildSectorViews(const std::vector<SpinRewardData>& sectors) {
    std::vector<SpinSectorView> views;
    for (const SpinRewardData& sector : sectors) {
        const std::optional<Reward> prize = CreateReward(sector);
        if (!prize)
            views.push_back({.text = sector.itemName});
        else
            views.push_back({.text = ShortText(*prize), .icon = Icon(*prize)});
    }
    return views;
}

std::optional<Reward> CreateReward(const SpinRewardData& sector) {
    for (const auto& [itemName, reward] : prizes)
        if (itemName == sector.itemName && reward && sector.count > 0) return Reward{*reward, "", sector.count};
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
