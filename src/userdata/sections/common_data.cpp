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
    const auto hasId = [&](const PushNotificationData& planned) { return planned.ID == id; };
    if (!id.empty() && std::erase_if(sheduledNotificationsData.Edit(), hasId) > 0) sheduledNotificationsData.Save();
}

namespace {
// Also true for a day that was collected "next month", while the clock was ahead.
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

// Doesn't reset collected days, so that none is lost while the clock is wrong. `IsCollected` checks the month.
void CommonData::RefreshMonthlyCheckin() {
    using enum MonthlyCheckinDayState;
    constexpr std::size_t maxDaysInMonth = 31;
    auto& days = monthlyCheckinDays.Edit();
    days.resize(maxDaysInMonth, {Future, GameTimeService::Now()});
    for (int number = 1; number <= static_cast<int>(days.size()); ++number) {
        MonthlyCheckinDay& day = days[static_cast<std::size_t>(number - 1)];
        if (day.State != Activated) day.State = StateOfCheckinDay(number);
    }
    monthlyCheckinDays.Save();
    if (!monthlyCheckinGoals->empty()) return;
    // Earlier versions didn't store goals, and gave each reward with its day.
    monthlyCheckinGoals.Edit().resize(maxDaysInMonth, {Future, GameTimeService::Now()});
    monthlyCheckinGoals.Save();
    for (int goal = CountCheckedMonthlyDays(); goal > 0; --goal) Collect(monthlyCheckinGoals, goal);
}

void CommonData::CollectMonthlyCheckinDay(int day) { Collect(monthlyCheckinDays, day); }

bool CommonData::ClaimMonthlyCheckinGoal(int days) {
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
