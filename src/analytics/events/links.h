#pragma once

#include "analytics/event.h"

// Ways out of the game's own windows.
namespace Quenvel::events {

// What the link shows and what is done there: "open_doc", "enter". The cloud's copy has empty ones, too.
inline AnalyticsEvent LinkPressed(std::string_view address, std::string_view name, std::string_view place,
                                  std::string_view content, std::string_view action) {
    return {"link_pressed",
            Reach::Everyone,
            {{"link_name", name},
             {"link", address},
             ScreenPath(place, Reach::Cloud),
             ScreenPathIfSet(place, Reach::Product),
             {"content", content, Reach::Cloud},
             IfSet("content", content, Reach::Product),
             {"action", action, Reach::Cloud},
             IfSet("action", action, Reach::Product)}};
}

}  // namespace Quenvel::events
