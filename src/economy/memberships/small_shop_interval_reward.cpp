#include "economy/memberships/small_shop_interval_reward.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

namespace {
constexpr const char* windowName = "SubRebillRewardWindow";
constexpr const char* rewardType = "subRebillReward";
SmallShopWithSubsDataHub& Promise() { return UserData::Get().shopData.smallShopWithSubsDataHub; }
}  // namespace

void SmallShopWithSubsIntervalRewardWindow::HandleParameters() {
    descriptionLabel->SetText(Localization::Translate("TXT_REWARD_DIAMONDS", {std::to_string(parameters)}));
}

// A payment in the future came with a wrong clock and counts as one of today.
bool SmallShopWithSubsIntervalRewardChecker::Check() {
    const auto& memberships = GameServices::Get<SubscriptionService>();
    SmallShopWithSubsDataHub& promise = Promise();
    const bool isPromised =
        promise.intervalRewardActivated && promise.intervalRewardAmount > 0 &&
        promise.intervalRewardIntervalInDays > 0 && promise.lastRewardReceivedDate != DateTime() &&
        (memberships.HasAccess(AccessKind::VipPass) || memberships.HasAccess(AccessKind::PremiumAccess));
    if (!isPromised) return false;
    const DateTime now = GameTimeService::Now();
    if (promise.lastRewardReceivedDate->SecondsSince(now) > 24 * 3600) promise.lastRewardReceivedDate.Set(now);
    return promise.lastRewardReceivedDate->PlusDays(promise.intervalRewardIntervalInDays) <= now;
}

void SmallShopWithSubsIntervalRewardChecker::Show(std::function<void()> callbackOnClose) {
    const int amount = Promise().intervalRewardAmount;
    const std::string place = fmt::format("{}/{}", ScenesService::IsMenuSceneActive() ? "Books" : "Book", windowName);
    AnalyticsSender::SendEvent(
        events::OfferShownDetails(windowName, windowName, "forced", place, rewardType, windowName));
    AnalyticsSender::SendEvent(
        events::OfferShown2({.offer = windowName, .screenId = windowName, .path = place, .type = rewardType}));
    const std::string name = "interval " + Promise().lastRewardReceivedDate->ToText();
    Promise().lastRewardReceivedDate.Set(GameTimeService::Now());
    const auto showWhy = [amount]() -> Task<> {
        const Answer<bool> closed;
        WindowsManager::OpenWindow<SmallShopWithSubsIntervalRewardWindow>(amount, GetScreenPath(),
                                                                          [closed] { closed.Set(true); });
        co_await closed;
    };
    GameServices::Get<RewardService>().GrantRewards({RewardFactory::CreateDiamonds(amount)},
                                                    {.analytics = {"purchase", place, windowName},
                                                     .once = name,
                                                     .motion = showWhy,
                                                     .done = std::move(callbackOnClose)});
}

}  // namespace Quenvel
