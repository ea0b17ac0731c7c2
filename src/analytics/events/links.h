#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Links that players tap in the game, and links that open the game.
namespace Quenvel::events {

// `content` is what the link shows and `action` what it does, such as "open_doc" and "enter". Cloud analytics receive
// both even if they are empty.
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

// A page outside the game is about to open.
inline AnalyticsEvent LinkOpened(std::string_view kind, std::string_view target, std::string_view place) {
    return {"link_opened", Reach::Cloud, {{"kind", kind}, {"target", target}, ScreenPath(place)}};
}

// The game was opened by a link that contains a value for it. The rest of the link may be personal, so only the part
// before the "?" is sent.
inline AnalyticsEvent DeepLink(std::string_view address, std::string_view value) {
    return {"deep_link", Reach::Product, {{"link", address.substr(0, address.find_first_of("?#"))}, {"value", value}}};
}
// Our own server reported that the player came through an ad.
inline AnalyticsEvent ApiChangedOrganic(std::string_view place) {
    return {"api_changed_organic", Reach::Everyone, {ScreenPath(place)}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty LinkCampaign(std::string_view mark) { return {"link_campaign", UserProperty::Set, mark}; }

}  // namespace Quenvel::properties
