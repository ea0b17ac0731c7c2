#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// What the player chooses in the settings.
namespace Quenvel::events {

inline AnalyticsEvent SettingChangedShort(std::string_view setting, std::string_view value, std::string_view place) {
    return {"setting_changed",
            Reach::Everyone,
            {{"setting_name", setting}, {"setting_value", value}, ScreenPathIfSet(place)}};
}

// The long form, for settings with a window of their own. Cloud analytics receive the details even if they are empty.
inline AnalyticsEvent SettingChanged(std::string_view setting, std::string_view value, std::string_view place,
                                     std::string_view detail = {}, std::string_view secondDetail = {}) {
    return {"setting_changed",
            Reach::Everyone,
            {{"setting_name", setting},
             {"detail", detail, Reach::Cloud},
             IfSet("detail", detail, Reach::Product),
             {"second_detail", secondDetail, Reach::Cloud},
             IfSet("second_detail", secondDetail, Reach::Product),
             {"setting_value", value},
             ScreenPath(place, Reach::Product),
             ScreenPathIfSet(place, Reach::Cloud)}};
}

inline AnalyticsEvent FreeCustCollected(std::string_view look) {
    return {"free_cust_collected", Reach::Product, {{"look", look}}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty SoundEnabled(bool music) { return {"sound_enabled", UserProperty::Set, music ? 1 : 0}; }
inline UserProperty SoundSwitch(bool sounds) { return {"sound_switch", UserProperty::Set, sounds ? 1 : 0}; }
inline UserProperty VibrationEnabled(bool on) { return {"vibration_enabled", UserProperty::Set, on ? 1 : 0}; }
// Despite its name, true means that the device is not muted.
inline UserProperty DeviceMuted(bool isHeard) { return {"device_muted", UserProperty::Set, isHeard}; }

}  // namespace Quenvel::properties
