#include "userdata/sections/retention_data.h"

#include "core/events/events_manager.h"
#include "core/time/date_time_utils.h"
#include "userdata/events.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void RetentionData::SetLastStartUpTime(DateTime now) {
    if (now.Midnight() != lastStartUpTime->Midnight()) sessionsInDay.Set(0);
    lastStartUpTime.Set(now);
}

void RetentionData::RegisterNewSession() {
    sessionCount.Add(1);
    sessionsInDay.Add(1);
    PremiumData& premium = UserData::Get().premiumData;
    premium.subForPayer3Data.UpdateShownTimesAtSession(sessionCount, premium.premiumSubscriptionShownTimes);
    const std::vector<int>& lengths = *sessionLengthInSeconds;
    EventsManager::Get().Publish(SessionRegisteredEvent{
        sessionCount, sessionsInDay, lengths.size() == 1 ? std::optional(lengths.front()) : std::nullopt,
        static_cast<int>(DateTimeUtils::SecondsBetween(startSessionTime, pauseSessionTime))});
}

void RetentionData::RecordSessionLength(int seconds) {
    if (sessionCount > 5) return;
    if (sessionCount < 1) sessionCount.Set(1);
    std::vector<int>& lengths = sessionLengthInSeconds.Edit();
    if (static_cast<int>(lengths.size()) < sessionCount)
        lengths.push_back(seconds);
    else
        lengths[sessionCount - 1] = seconds;
    sessionLengthInSeconds.Save();
}

void RetentionData::UpdateLoginStreak(DateTime now) {
    const DateTime today = now.Midnight();
    const DateTime last = lastLoginDate->Midnight();
    if (today == last || last == today.PlusDays(1)) return;
    // If the clock was wrong at the last login, the streak from before that login continues.
    LoginStreak streak{currentConsequentlyDaysStreak, last};
    if (today != last.PlusDays(1)) {
        std::swap(streak, previousStreak.Edit());
        previousStreak.Save();
    }
    const int gap = today.DaysSince(streak.lastLogin);
    currentConsequentlyDaysStreak.Set(gap == 0 || gap == 1 ? streak.days + gap : 1);
    maximumConsequentlyDaysStreak.Set(std::max(*maximumConsequentlyDaysStreak, *currentConsequentlyDaysStreak));
    lastLoginDate.Set(now);
}

}  // namespace Quenvel
