#pragma once

#include <optional>
#include <string>

namespace Quenvel {
struct PushNotificationData;
}

// Manages this device's notifications by name, whatever ID the device assigned to them. There is at most one
// notification for each name.
//     Reminders::Schedule("4_box_started_new");
namespace Quenvel::Reminders {

// Sends the reminder with this name from the remote configuration. Does nothing if there is none.
void Schedule(const std::string& name);
// Repeats the reminder daily for `days` days, the first time as configured. Each day's reminder has its own name.
void ScheduleSeries(const std::string& name, int days);
void CancelSeries(const std::string& name, int days);

// Replaces an earlier notification with this name. Does nothing if the text, the title or the time is missing.
void Send(const PushNotificationData& data);
void Cancel(const std::string& name);

// Returns nullopt if the remote configuration has no reminder with this name.
std::optional<PushNotificationData> Find(const std::string& name);
// Reports to analytics which notification opened the game, if any.
void ReportOpened();

}  // namespace Quenvel::Reminders
