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

namespace {
// Also of the next month: the clock was ahead when it was collected.
bool IsCollected(const std::vector<MonthlyCheckinDay>& days, int number) {
    if (number < 1 || number > static_cast<int>(days.size())) return false;
    const MonthlyCheckinDay& day = days[static_cast<std::size_t>(number - 1)];
    const auto monthOf = [](DateTime time) {
        return 12 * static_cast<int>(time.Date().year()) + static_cast<int>(unsigned(time.Date().month()));
    };
    const int ahead = monthOf(day.UpdatedTime) - monthOf(GameTimeService::Now());
    return day.State == MonthlyCheckinDayState::Activated && (ahead == 0 || ahead == 1);
}

bool Collect(Stored<std::vector<MonthlyCheckinDay>, AsJsonText>& days, int number) {
    if (number < 1 || number > static_cast<int>(days->size())) return false;
    days.Edit()[static_cast<std::size_t>(number - 1)] = {MonthlyCheckinDayState::Activated, GameTimeService::Now()};
    days.Save();
    return true;
}
}  // namespace

MonthlyCheckinDayState CommonData::StateOfCheckinDay(int number) const {
    using enum MonthlyCheckinDayState;
    if (IsCollected(monthlyCheckinDays, number)) return Activated;
    const int current = static_cast<int>(unsigned(GameTimeService::Now().Date().day()));
    return number > current ? Future : number == current ? Active : Missed;
}

// Collected days stay as they are until the same day of another month is collected: none is lost while the clock is
// wrong.
void CommonData::RefreshMonthlyCheckin() {
    using enum MonthlyCheckinDayState;
    constexpr std::size_t longestMonth = 31;
    auto& days = monthlyCheckinDays.Edit();
    days.resize(longestMonth, {Future, GameTimeService::Now()});
    for (int number = 1; number <= static_cast<int>(days.size()); ++number) {
        MonthlyCheckinDay& day = days[static_cast<std::size_t>(number - 1)];
        if (day.State != Activated) day.State = StateOfCheckinDay(number);
    }
    monthlyCheckinDays.Save();
    if (!monthlyCheckinGoals->empty()) return;
    // Earlier versions kept none, and gave each with its day.
    monthlyCheckinGoals.Edit().resize(longestMonth, {Future, GameTimeService::Now()});
    monthlyCheckinGoals.Save();
    for (int goal = CountCheckedMonthlyDays(); goal > 0; --goal) Collect(monthlyCheckinGoals, goal);
}

void CommonData::CollectMonthlyCheckinDay(int day) { Collect(monthlyCheckinDays, day); }

bool CommonData::TakeMonthlyCheckinGoal(int days) {
    return days <= CountCheckedMonthlyDays() && !IsCollected(monthlyCheckinGoals, days) &&
           Collect(monthlyCheckinGoals, days);
}

int CommonData::CountCheckedMonthlyDays() const {
    int count = 0;
    for (int day = 1; day <= static_cast<int>(monthlyCheckinDays->size()); ++day)
        if (IsCollected(monthlyCheckinDays, day)) ++count;
    return count;
}

}  // namespace Quenvel
