#pragma once

#include "analytics/event.h"

// How far a list was scrolled since it was opened, in percent.
namespace Quenvel::events {

inline AnalyticsEvent UserScrolled2(std::string_view list, int percent, std::string_view state) {
    return {
        "user_scrolled_2", Reach::Cloud, {{"value", std::to_string(percent)}, {"state", state}, ScreenPathIfSet(list)}};
}
inline AnalyticsEvent UserScrolled(std::string_view list, int percent, std::string_view state,
                                   std::string_view language) {
    return {"user_scrolled",
            Reach::Product,
            {{"place", list}, {"value", std::to_string(percent)}, {"state", state}, {"currentLanguage", language}}};
}

}  // namespace Quenvel::events
