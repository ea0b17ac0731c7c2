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
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/user_data.h"

namespace Quenvel::DailySpin {

namespace {

DailySpinData& Data() { return UserData::Get().dailySpinData; }

// Draws the reward and gives it in the frame in which the spin is counted. The animation follows, so closing the window
// or the game doesn't change the result.
void Spin(bool golden, SpinCallbacks callbacks) {
    if (callbacks.started) callbacks.started();
    const std::vector<SpinRewardData> sectors = SpinRewardsCollector::GetWheelData(golden);
    const int number = Random::Below(SpinRewardsCollector::SumOfChances(sectors));
    const int sector = SpinRewardsCollector::PickSectorIndex(sectors, number);
    const Reward reward = *SpinRewardsCollector::CreateReward(sectors[static_cast<std::size_t>(sector)]);
    AnalyticsSender::SendEvent(
        events::DailySpinnerUsed(KindOf(reward.type).analyticsName, golden ? "golden" : "default", reward.amount));
    const bool isSmall = reward.type == RewardType::Diamond &&
                         UserSegments::IsBelowSpinThreshold(UserData::Get().currentSegment, reward.amount);
    Outcome outcome{.analytics = golden ? RewardAnalyticsData("purchase", callbacks.place, "golden_spin")
                                        : RewardAnalyticsData("daily_spin", callbacks.place, "spin"),
                    .source = golden ? RewardSource::Unknown : RewardSource::FreeSpinner,
                    .showWindow = true,
                    .offersAdBonus = isSmall,
                    .checkOnOffer = true,
                    .done = std::move(callbacks.done)};
    if (isSmall) AdsService::Get().CurrentRewardPlacement = AdPlacement::SpinnerReward;
    outcome.motion = [motion = std::move(callbacks.motion), sector] { return motion(sector); };
    RewardService::Get().GrantRewards({reward}, std::move(outcome));
}

void CountSpin(SpinKind kind) {
    if (kind == SpinKind::Given) Data().additionalSpin.Add(-1);
    if (kind == SpinKind::Due) Data().RegisterSpin();
    if (kind != SpinKind::Given) Data().watchedAd.Set(kind == SpinKind::Bonus);
    AnalyticsSender::SetUserProperty(properties::DefaultWheelSpins());
}

}  // namespace

SpinKind NextSpinKind() {
    if (Data().additionalSpin > 0) return SpinKind::Given;
    if (Data().SecondsUntilNextSpin() <= 0) return SpinKind::Due;
    return AdsService::Get().IsRewardedAdReady() && !Data().watchedAd ? SpinKind::Bonus : SpinKind::Waiting;
}

bool CanWin(bool golden) { return SpinRewardsCollector::SumOfChances(SpinRewardsCollector::GetWheelData(golden)) > 0; }

void SpinDefaultWheel(SpinCallbacks callbacks) {
    const SpinKind kind = NextSpinKind();
    if (kind == SpinKind::Waiting || !CanWin(false)) return;
    // If another device has used a spin of the same name, this one loses the reward, but gets the spin back.
    if (kind == SpinKind::Given)
        return CloudPlatformService::GrantOnce(fmt::format("spin {}", *Data().additionalSpin), [&] {
            CountSpin(kind);
            Spin(false, std::move(callbacks));
        });
    const std::string place = callbacks.place;
    const auto watched = [kind, callbacks = std::move(callbacks)](bool isWatched) {
        if (!isWatched) return;
        CountSpin(kind);
        Spin(false, callbacks);
    };
    AdsService::Get().ShowRewardedAd(watched, place, kind == SpinKind::Due ? "daily_spin" : "daily_spin_bonus",
                                     AdPlacement::Spin);
}

void SpinGoldenWheel(SpinCallbacks callbacks) {
    if (Data().boughtSpins < 1 || !CanWin(true)) return;
    Data().boughtSpins.Add(-1);
    Spin(true, std::move(callbacks));
}

GameProduct GoldenSpinProduct() {
    const std::string id = ToLower(RemoteConfigProvider::GetOrDefault<std::string>(keys::GoldenSpinnerProductId));
    const std::vector<std::string> onSale = ProductIds();
    return {std::ranges::count(onSale, id) > 0 ? id : "quenvel.hearts.2d",
            "golden_spin",
            {RewardFactory::CreatePremiumSpins(1)}};
}

}  // namespace Quenvel::DailySpin
