#include "economy/offers/top_up_liveops.h"

#include <cmath>

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/rewards/shop_service.h"
#include "engine/text/strings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::string TopUpLevel::JsonKey(std::string_view member) { return Capitalised(member); }
std::string TopUpLiveopsData::JsonKey(std::string_view member) { return Capitalised(member); }

namespace {

TopUpLiveopsData Load() { return RemoteConfigProvider::GetOrDefault<TopUpLiveopsData>(keys::TopUpLiveopsData); }

// In the currency of the configured prices, in which the player's total is stored.
double ConfiguredPrice(const TopUpLevel& level) { return AnalyticsPrice(level.goal); }
double StorePrice(const TopUpLevel& level) { return ShopService::Get().GetPriceValue(level.goal); }

bool IsUnclaimed(const TopUpLevel& level) {
    const std::vector<std::string>& claimed = UserData::Get().commonData.topUpLiveopsRewardsGained;
    return ConfiguredPrice(level) > 0 && std::ranges::find(claimed, level.goal) == claimed.end();
}

// The player's total in their own currency. Store prices end in .99, so the total does, too.
double Spent() {
    constexpr double tolerance = 0.0001;
    double rate = 0;
    for (const TopUpLevel& level : Load().levels)
        if (const double price = ConfiguredPrice(level); price > 0) rate = std::max(rate, StorePrice(level) / price);
    const double sum = rate * UserData::Get().purchasingData.totalPurchasesSumTopupLiveops;
    const double whole = std::floor(sum + tolerance);
    return sum - whole < tolerance ? whole : whole + 0.99;
}

}  // namespace

bool TopUpLiveops::IsFeatureEnabled() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableTopUpLiveops)) return false;
    const TopUpLiveopsData data = Load();
    return UserData::Get().retentionData.sessionCount >= data.startFromSession &&
           std::ranges::any_of(data.levels, IsUnclaimed);
}

std::vector<TopUpLevel> TopUpLiveops::GetActiveLevels() {
    std::vector<TopUpLevel> levels = Load().levels;
    std::erase_if(levels, [](const TopUpLevel& level) { return !IsUnclaimed(level) || StorePrice(level) <= 0; });
    return levels;
}

bool TopUpLiveops::IsAdvertised() { return IsFeatureEnabled() && !GetActiveLevels().empty(); }

TopUpLiveops::Progress TopUpLiveops::GetProgress(const TopUpLevel& level) {
    constexpr double halfACent = 0.005;
    const ShopService& shop = ShopService::Get();
    const double spent = Spent(), left = StorePrice(level) - spent;
    const bool isReached = left < halfACent;
    const std::string goal = shop.GetPriceText(level.goal);
    return {.spent = isReached ? goal : shop.FormatPrice(level.goal, spent),
            .goal = goal,
            .left = isReached ? "" : shop.FormatPrice(level.goal, left),
            .part = isReached ? 1
                              : UserData::Get().purchasingData.totalPurchasesSumTopupLiveops /
                                    static_cast<float>(ConfiguredPrice(level)),
            .isReached = isReached};
}

bool TopUpLiveops::Claim(const TopUpLevel& level) {
    if (!IsUnclaimed(level) || StorePrice(level) <= 0 || !GetProgress(level).isReached) return false;
    if (!UserData::Get().commonData.topUpLiveopsRewardsGained.AddIfMissing(level.goal)) return false;
    RewardService::Get().GrantRewards(
        level.rewards, {.analytics = {"TopUpLiveOps", GetScreenPath(), fmt::format("live_ops_lvl_{}", level.index)},
                        .once = "top up " + level.goal,
                        .showWindow = true,
                        .checkOnOffer = true});
    if (GetActiveLevels().empty()) EventsManager::Get().Publish(TopUpRewardClaimedEvent());
    return true;
}

}  // namespace Quenvel
