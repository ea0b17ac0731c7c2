#include "ui/reminders/reminder_records.h"

namespace Quenvel {

namespace {

constexpr int hour = 3600;
constexpr int day = 24 * hour;
constexpr int quietFrom = 2 * hour;
constexpr int quietTo = 6 * hour;

int SecondOfDay(DateTime time) { return static_cast<int>(time.SecondsSince(time.Midnight())); }

}  // namespace

int DelaySeconds(const LocalNotificationRecord& record, DateTime now) {
    if (record.MinutesToTrigger >= 1) {
        const int delay = record.MinutesToTrigger * 60 - 1;
        const int at = SecondOfDay(now.PlusSeconds(delay));
        if (!record.ConsiderConvenientTime || at < quietFrom || at > quietTo) return delay;
        return record.TransferToNextDay ? delay + day / 2 : -1;
    }
    if (record.StrictHourOfTrigger <= 0) return -1;
    const int target = record.StrictHourOfTrigger % 24 * hour;
    const int current = SecondOfDay(now);
    if (current / hour < target / hour) return target - current;
    return record.TransferToNextDay ? target - current + day : -1;
}

}  // namespace Quenvel
