#include "engagement/wheel/daily_spin.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "core/config/remote_config_provider.h"
#include "core/config/user_segments.h"
#include "core/utils/random.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/reward_service.h"
#include "engagement/wheel/spin_rewards_collector.h"
#include "engine/text/strings.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/user_data.h"

namespace Quenvel::DailySpin {

namespace {

DailySpinData& Data() { return UserData::Get().dailySpinData; }

// Draws, counts and gives in one frame: whatever happens to the window or the game, the prize is there and the turn is
// gone.
void Turn(bool golden, Show show) {
    if (show.begins) show.begins();
    const std::vector<SpinRewardData> sectors = SpinRewardsCollector::GetWheelData(golden);
    const int number = Random::Below(SpinRewardsCollector::SumOfChances(sectors));
    const int sector = SpinRewardsCollector::PickSectorIndex(sectors, number);
    const Reward prize = *SpinRewardsCollector::CreateReward(sectors[static_cast<std::size_t>(sector)]);
    AnalyticsSender::SendEvent(
        events::DailySpinnerUsed(KindOf(prize.type).analyticsName, golden ? "golden" : "default", prize.amount));
    const bool isSmall = prize.type == RewardType::Diamond &&
                         UserSegments::IsBelowSpinThreshold(UserData::Get().currentSegment, prize.amount);
    Outcome outcome{.analytics = {"daily_spin", show.place, "spin"},
                    .source = golden ? RewardSource::Unknown : RewardSource::FreeSpinner,
                    .showWindow = true,
                    .offersAdBonus = isSmall,
                    .checkOnOffer = true,
                    .done = std::move(show.done)};
    if (isSmall) GameServices::Get<AdsService>().CurrentRewardPlacement = AdPlacement::SpinnerReward;
    outcome.motion = [motion = std::move(show.motion), sector] { return motion(sector); };
    GameServices::Get<RewardService>().GrantRewards({prize}, std::move(outcome));
}

void Count(Way way) {
    if (way == Way::Given) Data().additionalSpin.Add(-1);
    if (way == Way::Due) Data().RegisterSpin();
    if (way != Way::Given) Data().watchedAd.Set(way == Way::Bonus);
    AnalyticsSender::SetUserProperty(properties::DefaultWheelSpins());
}

}  // namespace

Way NextWay() {
    if (Data().additionalSpin > 0) return Way::Given;
    if (Data().SecondsUntilNextSpin() <= 0) return Way::Due;
    return GameServices::Get<AdsService>().IsRewardedAdReady() && !Data().watchedAd ? Way::Bonus : Way::Waiting;
}

bool CanWin(bool golden) { return SpinRewardsCollector::SumOfChances(SpinRewardsCollector::GetWheelData(golden)) > 0; }

void TurnUsual(Show show) {
    const Way way = NextWay();
    if (way == Way::Waiting || !CanWin(false)) return;
    if (way == Way::Given) {
        Count(way);
        return Turn(false, std::move(show));
    }
    const std::string place = show.place;
    const auto watched = [way, show = std::move(show)](bool isWatched) {
        if (!isWatched) return;
        Count(way);
        Turn(false, show);
    };
    GameServices::Get<AdsService>().ShowRewardedAd(watched, place, way == Way::Due ? "daily_spin" : "daily_spin_bonus",
                                                   AdPlacement::Spin);
}

void TurnGolden(Show show) {
    if (Data().boughtSpins < 1 || !CanWin(true)) return;
    Data().boughtSpins.Add(-1);
    Turn(true, std::move(show));
}

GameProduct GoldenTurn() {
    const std::string id = ToLower(RemoteConfigProvider::GetOrDefault<std::string>(keys::GoldenSpinnerProductId));
    const std::vector<std::string> onSale = ProductIds();
    return {std::ranges::count(onSale, id) > 0 ? id : "quenvel.hearts.2d",
            "golden_spin",
            {RewardFactory::CreatePremiumSpins(1)}};
}

}  // namespace Quenvel::DailySpin
