#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Notifications of the device.
namespace Quenvel::events {

// The game was opened by one of its notifications.
inline AnalyticsEvent RespondedNotification(std::string_view name, std::string_view title, std::string_view text) {
    return {"responded_notification", Reach::Everyone, {{"name", name}, {"title", title}, {"text", text}}};
}

// The player's answer to the question whether notifications are allowed. A `value` of -1 is left out.
inline AnalyticsEvent PushStatus2(std::string_view action, int value, std::string_view place) {
    std::vector<EventParameter> number;
    if (value != -1) number.emplace_back("value", value);
    return {"push_status_2", Reach::Cloud, {{"action", action}, std::move(number), {"place", place}}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty StartNotifications() { return {"start_notifications", UserProperty::Set, 1}; }

}  // namespace Quenvel::properties
