#include "economy/memberships/small_shop_interval_reward.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

namespace {
constexpr const char* windowName = "SubRebillRewardWindow";
constexpr const char* rewardType = "subRebillReward";
SmallShopWithSubsDataHub& RewardData() { return UserData::Get().shopData.smallShopWithSubsDataHub; }
}  // namespace

void SmallShopWithSubsIntervalRewardWindow::HandleParameters() {
    descriptionLabel->SetText(KindOf(RewardType::Diamond).name(parameters));
}

// A date more than a day in the future was stored while the clock was wrong. It is replaced with the current date.
bool SmallShopWithSubsIntervalRewardChecker::Check() {
    const auto& memberships = SubscriptionService::Get();
    SmallShopWithSubsDataHub& data = RewardData();
    const bool isActive =
        data.intervalRewardActivated && data.intervalRewardAmount > 0 && data.intervalRewardIntervalInDays > 0 &&
        data.lastRewardReceivedDate != DateTime() &&
        (memberships.HasAccess(AccessKind::VipPass) || memberships.HasAccess(AccessKind::PremiumAccess));
    if (!isActive) return false;
    const DateTime now = GameTimeService::Now();
    if (data.lastRewardReceivedDate->SecondsSince(now) > 24 * 3600) data.lastRewardReceivedDate.Set(now);
    return data.lastRewardReceivedDate->PlusDays(data.intervalRewardIntervalInDays) <= now;
}

void SmallShopWithSubsIntervalRewardChecker::Show(std::function<void()> callbackOnClose) {
    if (!Check()) return callbackOnClose();
    const int amount = RewardData().intervalRewardAmount;
    const std::string place = fmt::format("{}/{}", ScenesService::IsMenuSceneActive() ? "Books" : "Book", windowName);
    AnalyticsSender::SendEvent(
        events::OfferShownDetails(windowName, windowName, "forced", place, rewardType, windowName));
    AnalyticsSender::SendEvent(
        events::OfferShown2({.offer = windowName, .screenId = windowName, .path = place, .type = rewardType}));
    const std::string name = "interval " + RewardData().lastRewardReceivedDate->ToText();
    RewardData().lastRewardReceivedDate.Set(GameTimeService::Now());
    const auto showExplanation = [amount]() -> Task<> {
        const Promise<bool> closed;
        WindowsManager::OpenWindow<SmallShopWithSubsIntervalRewardWindow>(amount, GetScreenPath(),
                                                                          [closed] { closed.Set(true); });
        co_await closed;
    };
    RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(amount)},
                                      {.analytics = {"purchase", place, windowName},
                                       .once = name,
                                       .motion = showExplanation,
                                       .showWindow = true,
                                       .done = std::move(callbackOnClose)});
}

}  // namespace Quenvel
