#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Sessions, pauses and returning players.
namespace Quenvel::events {

inline AnalyticsEvent SessionCount(int sessions) {
    return {"session_number", Reach::Product, {{"session_number", sessions}}};
}
inline AnalyticsEvent SessionCounted(int sessions) {
    return {"session_number_2", Reach::Cloud, {{"session_number", sessions}}};
}
inline AnalyticsEvent SessionCompleted(int sessionsToday, int lastSeconds) {
    return {"session_completed", Reach::Product, {{"sessions_today", sessionsToday}, {"last_length", lastSeconds}}};
}
inline AnalyticsEvent SessionStarted(int sessionsToday, std::string_view detail, std::string_view linkTarget) {
    return {"session_started",
            Reach::Product,
            {{"sessions_today", sessionsToday}, IfSet("detail", detail), IfSet("link_target", linkTarget)}};
}
inline AnalyticsEvent Pause(bool isPaused, std::string_view place, std::string_view notifications) {
    return {"pause_event",
            Reach::Cloud,
            {{"state", isPaused ? "pause" : "unpause"}, {"notifications", notifications}, ScreenPath(place)}};
}
inline AnalyticsEvent SoundStatus(std::string_view sounds, std::string_view music, std::string_view muteSwitch) {
    return {"sound_status", Reach::Cloud, {{"sounds", sounds}, {"music", music}, IfSet("mute_switch", muteSwitch)}};
}
// `name` contains the day, such as "retention_d7".
inline AnalyticsEvent Retention(std::string_view name) { return {std::string(name), Reach::Product}; }

// Has no parameters of its own, because every event carries the segment.
inline AnalyticsEvent SegmentUpdated() { return {"segment_updated", Reach::Everyone}; }

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty SessionCount(int sessions) { return {"session_count", UserProperty::Set, sessions}; }
inline UserProperty FirstSessionLength(int seconds) { return {"first_session_length", UserProperty::Set, seconds}; }
inline UserProperty FirstDaySessionTime(int seconds) { return {"first_day_session_time", UserProperty::Set, seconds}; }
inline UserProperty UniqueStart() { return {"unique_starts", UserProperty::Add, 1}; }
inline UserProperty DaysAfterInstall(int days) { return {"days_after_install", UserProperty::Set, days}; }
inline UserProperty RetentionDate(DateTime date) {
    return {"retention_date", UserProperty::Set, EventValue(date).json};
}
inline UserProperty PaySegment(std::string_view description) { return {"pay_segment", UserProperty::Set, description}; }
inline UserProperty CloudUserId(std::string_view id) { return {"cloud_user_id", UserProperty::Set, id}; }
inline UserProperty NewAccount() { return {"new_account", UserProperty::Set, 0}; }
inline UserProperty UserId(std::string_view id) { return {"user_id", UserProperty::Set, id}; }

}  // namespace Quenvel::properties
