#include "engagement/week/seven_days.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel::SevenDays {

namespace {

constexpr std::size_t maxDays = 7;
constexpr std::size_t fantasyRoomDay = 5;

SevenDaysData& Progress() { return UserData::Get().sevenDayData; }
std::size_t DayIndex() { return static_cast<std::size_t>(std::max(0, *Progress().dayCounter)); }

LimitedOfferReward TodaysReward() {
    LimitedOfferReward today = Week().at(DayIndex());
    if (DayIndex() == fantasyRoomDay && !UserData::Get().premiumData.isMarketing) today.fantasyRoom = false;
    return today;
}

}  // namespace

std::vector<LimitedOfferReward> Week() {
    auto week = RemoteConfigProvider::GetOrDefault<std::vector<LimitedOfferReward>>(keys::D7RewardData);
    if (week.size() > maxDays) week.resize(maxDays);
    if (SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess))
        for (LimitedOfferReward& day : week) {
            day.diamondsCount *= 2;
            day.ticketsCount *= 2;
        }
    return week;
}

bool IsRunning() { return DayIndex() < Week().size(); }
bool CanCollect() {
    const bool isTaken = Progress().receivedState || Progress().receivedDate->IsSameDay(GameTimeService::Now());
    return !isTaken && IsRunning();
}
std::vector<Reward> Today() { return TodaysReward().ToRewards(); }

void Collect(Outcome outcome) {
    if (!CanCollect()) return;
    const LimitedOfferReward today = TodaysReward();
    Progress().AdvanceDay();
    outcome.once = fmt::format("week {}", *Progress().dayCounter);
    RewardService::Get().GrantRewards(today.ToRewards(), std::move(outcome));
    AnalyticsSender::SendEvent(events::D7Claimed(Progress().dayCounter, today.ToText()));
}

}  // namespace Quenvel::SevenDays
