#pragma once

#include "analytics/event.h"

// Pages of the menu and of windows, opened and closed.
namespace Quenvel::events {

inline AnalyticsEvent SectionShown2(std::string_view section, std::string_view path) {
    return {"section_shown_2", Reach::Everyone, {{"section", section}, ScreenPath(path)}};
}
inline AnalyticsEvent SectionClosed2(std::string_view section) {
    return {"section_closed_2", Reach::Cloud, {{"section", section}}};
}

}  // namespace Quenvel::events
