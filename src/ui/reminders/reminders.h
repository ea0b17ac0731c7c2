#pragma once

#include <optional>
#include <string>

namespace Quenvel {
struct PushNotificationData;
}

// The phone's notifications by name: the same name is one notification, whatever number the phone gave it.
//     Reminders::Plan("4_box_started_new");
namespace Quenvel::Reminders {

// As remote configuration says it; nothing when it knows no such reminder.
void Plan(const std::string& name);
// The same on several days, the first as configured. Each has a name of its own.
void PlanSeries(const std::string& name, int days);
void CancelSeries(const std::string& name, int days);

// In place of an earlier one of this name. What has no text, or no moment, is not sent.
void Send(const PushNotificationData& data);
void Cancel(const std::string& name);

// None: remote configuration has no such reminder.
std::optional<PushNotificationData> Find(const std::string& name);
// Tells which of them opened the game, if one did.
void ReportOpened();

}  // namespace Quenvel::Reminders
