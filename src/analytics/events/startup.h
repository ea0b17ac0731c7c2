#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Reports of the program itself: start, measurements, configuration.
namespace Quenvel::events {

inline AnalyticsEvent ElapsedTime(std::string_view step, std::int64_t milliseconds) {
    return {"elapsed_time", Reach::Cloud, {{"step", step}, {"milliseconds", std::to_string(milliseconds)}}};
}

inline AnalyticsEvent LoadTimeMeasured(std::string_view group, std::string_view measure, std::string_view value,
                                       std::string_view extra) {
    return {"load_time",
            Reach::Cloud,
            {IfSet("category", group), IfSet("measure", measure), IfSet("value", value), IfSet("extra", extra)}};
}

inline AnalyticsEvent ServicesInitTimeout(std::string_view services) {
    return {"services_init_timeout", Reach::Cloud, {{"message", fmt::format("not started: {}", services)}}};
}

// A configuration value, for cloud analytics. Product analytics store it as a user property instead. Long values are
// replaced by their hash.
AnalyticsEvent ConfigValue(std::string_view key, std::string_view value);

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty ConfigValue(std::string_view key, std::string_view value) {
    return {key, UserProperty::Set, value};
}

// How the player became a tester.
inline UserProperty TesterType(std::string_view kind) { return {"tester_type", UserProperty::Set, kind}; }

}  // namespace Quenvel::properties
