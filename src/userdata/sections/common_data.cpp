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

void CommonData::RefreshMonthlyCheckin() {
    using enum MonthlyCheckinDayState;
    const DateTime now = GameTimeService::Now();
    const auto today = now.Date();
    const auto isThisMonth = [&](DateTime time) {
        return time.Date().year() == today.year() && time.Date().month() == today.month();
    };
    auto& days = monthlyCheckinDays.Edit();
    days.resize(31, {Future, now});
    for (unsigned number = 1; number <= days.size(); ++number) {
        MonthlyCheckinDay& day = days[number - 1];
        const unsigned current = unsigned(today.day());
        // What was collected stays so, also when it lies ahead again because the clock was set back.
        if (day.State != Activated || !isThisMonth(day.UpdatedTime))
            day.State = number > current ? Future : number == current ? Active : Missed;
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
    return static_cast<int>(
        std::ranges::count(*monthlyCheckinDays, MonthlyCheckinDayState::Activated, &MonthlyCheckinDay::State));
}

}  // namespace Quenvel
