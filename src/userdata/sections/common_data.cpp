#include "userdata/sections/common_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

void CommonData::AddScheduledNotification(PushNotificationData notification) {
    auto& planned = sheduledNotificationsData.Edit();
    std::erase_if(planned, [&](const PushNotificationData& old) { return old.ID == notification.ID; });
    planned.push_back(std::move(notification));
    sheduledNotificationsData.Save();
}

void CommonData::RemoveScheduledNotification(const std::string& id) {
    const auto isMeant = [&](const PushNotificationData& planned) { return planned.ID == id; };
    if (!id.empty() && std::erase_if(sheduledNotificationsData.Edit(), isMeant) > 0) sheduledNotificationsData.Save();
}

MonthlyCheckinDayState CommonData::StateOfCheckinDay(int number) const {
    using enum MonthlyCheckinDayState;
    const auto today = GameTimeService::Now().Date();
    if (number >= 1 && number <= static_cast<int>(monthlyCheckinDays->size())) {
        const MonthlyCheckinDay& day = (*monthlyCheckinDays)[static_cast<std::size_t>(number - 1)];
        const auto then = day.UpdatedTime.Date();
        if (day.State == Activated && then.year() == today.year() && then.month() == today.month()) return Activated;
    }
    const int current = static_cast<int>(unsigned(today.day()));
    return number > current ? Future : number == current ? Active : Missed;
}

// Collected days stay as they are until the same day of another month is collected, so that none is lost while the
// clock is wrong. One that was collected on a clock ahead counts for now.
void CommonData::RefreshMonthlyCheckin() {
    using enum MonthlyCheckinDayState;
    const DateTime now = GameTimeService::Now();
    auto& days = monthlyCheckinDays.Edit();
    days.resize(31, {Future, now});
    for (int number = 1; number <= static_cast<int>(days.size()); ++number) {
        MonthlyCheckinDay& day = days[static_cast<std::size_t>(number - 1)];
        day.UpdatedTime = std::min(day.UpdatedTime, now);
        if (day.State != Activated) day.State = StateOfCheckinDay(number);
    }
    monthlyCheckinDays.Save();
}

void CommonData::CollectMonthlyCheckinDay(int day) {
    auto& days = monthlyCheckinDays.Edit();
    if (day < 1 || day > static_cast<int>(days.size())) return;
    days[day - 1] = {MonthlyCheckinDayState::Activated, GameTimeService::Now()};
    monthlyCheckinDays.Save();
}

int CommonData::CountCheckedMonthlyDays() const {
    int count = 0;
    for (int day = 1; day <= static_cast<int>(monthlyCheckinDays->size()); ++day)
        if (StateOfCheckinDay(day) == MonthlyCheckinDayState::Activated) ++count;
    return count;
}

}  // namespace Quenvel
