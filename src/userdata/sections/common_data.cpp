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

// Behind the days of the month stand the goals that they reach, each in the place of as many days: they are kept by the
// same rule.
constexpr int daysOfCheckin = 31;

MonthlyCheckinDayState CommonData::StateOfCheckinDay(int number) const {
    using enum MonthlyCheckinDayState;
    const DateTime now = GameTimeService::Now();
    const auto monthOf = [](DateTime time) {
        return 12 * static_cast<int>(time.Date().year()) + static_cast<int>(unsigned(time.Date().month()));
    };
    if (number >= 1 && number <= static_cast<int>(monthlyCheckinDays->size())) {
        const MonthlyCheckinDay& day = (*monthlyCheckinDays)[static_cast<std::size_t>(number - 1)];
        // Also one of the next month: the clock was ahead when it was collected.
        const int ahead = monthOf(day.UpdatedTime) - monthOf(now);
        if (day.State == Activated && (ahead == 0 || ahead == 1)) return Activated;
    }
    const int current = static_cast<int>(unsigned(now.Date().day()));
    return number > current ? Future : number == current ? Active : Missed;
}

// Collected days stay as they are until the same day of another month is collected: none is lost while the clock is
// wrong.
void CommonData::RefreshMonthlyCheckin() {
    using enum MonthlyCheckinDayState;
    auto& days = monthlyCheckinDays.Edit();
    // Earlier versions kept no goals, and gave each with its day.
    const int given = days.size() <= daysOfCheckin ? CountCheckedMonthlyDays() : 0;
    days.resize(2 * daysOfCheckin, {Future, GameTimeService::Now()});
    for (int goal = 1; goal <= given; ++goal)
        days[static_cast<std::size_t>(daysOfCheckin + goal - 1)] = {Activated, GameTimeService::Now()};
    for (int number = 1; number <= static_cast<int>(days.size()); ++number) {
        MonthlyCheckinDay& day = days[static_cast<std::size_t>(number - 1)];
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
    for (int day = 1; day <= daysOfCheckin; ++day)
        if (StateOfCheckinDay(day) == MonthlyCheckinDayState::Activated) ++count;
    return count;
}

}  // namespace Quenvel
