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

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty SoundEnabled(bool music) { return {"sound_enabled", UserProperty::Set, music ? 1 : 0}; }
inline UserProperty SoundSwitch(bool sounds) { return {"sound_switch", UserProperty::Set, sounds ? 1 : 0}; }
inline UserProperty VibrationEnabled(bool on) { return {"vibration_enabled", UserProperty::Set, on ? 1 : 0}; }

}  // namespace Quenvel::properties
