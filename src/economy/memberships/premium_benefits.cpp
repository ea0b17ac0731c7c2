#include "economy/memberships/premium_benefits.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/premium_subscription_data.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel::PremiumBenefits {

namespace {
bool IsMember() { return SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess); }
}  // namespace

int DiamondsPerDay(int configured) { return configured > 0 ? configured : PremiumData::usualHeartPerDay; }

int OfferedDiamondsPerDay() {
    return DiamondsPerDay(
        RemoteConfigProvider::GetOrDefault<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData).HeartsPerDay);
}

// If the last date is tomorrow, the clock was set back for another time zone, and the player has to wait. A date
// further in the future was stored while the clock was wrong, and is ignored.
bool CanReceiveDailyDiamonds() {
    const int days = GameTimeService::Now().DaysSince(UserData::Get().premiumData.dailyDiamondsRewardReceivedDate);
    return (days > 0 || days < -1) && IsMember();
}

void ClaimDailyDiamonds(std::function<Task<>()> motion) {
    if (!CanReceiveDailyDiamonds()) return;
    PremiumData& premium = UserData::Get().premiumData;
    premium.dailyDiamondsRewardReceivedDate.Set(GameTimeService::Now());
    RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(premium.heartPerDay)},
                                      {.analytics = {"premium_daily", GetScreenPath(), ""},
                                       .once = "premium " + GameTimeService::Now().Format("MM-dd"),
                                       .motion = std::move(motion),
                                       .checkOnOffer = true});
    EventsManager::Get().Publish(DailyDiamondsReceivedEvent());
}

}  // namespace Quenvel::PremiumBenefits
