#pragma once

#include <functional>
#include <string_view>

#include "analytics/user_property.h"
#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// An on/off setting that is stored on this device. Each change is reported to analytics.
class StoredSwitch {
  public:
    struct Kind {
        std::string_view setting;  // its name in analytics and layouts
        std::string_view key;      // the key of the stored value; 1 means on
        int off;                   // the stored value that means off
        bool needsMusicEnabled;    // off while the remote configuration silences the game for everyone
        UserProperty (*property)(bool isOn);
    };
    explicit StoredSwitch(const Kind& switchKind) : kind(switchKind) {}

    bool IsOn() const;
    void Set(bool on);
    Signal<bool> Changed;  // passes the new value of `IsOn`

    std::string_view Name() const { return kind.setting; }
    bool HasStoredValue() const;

  private:
    const Kind& kind;
};

// The player's settings for sound and vibration.
class SoundSettings : public Singleton<SoundSettings> {
  public:
    SoundSettings();

    StoredSwitch music, sounds, vibration;
    // Finds a setting by the name that layouts use. Returns nullptr if there is none.
    StoredSwitch* Find(std::string_view setting);

    static bool IsVibrationOn();
    static void SetVibrationOn(bool on);
    static Signal<bool>& VibrationChanged();

    // Vibrates briefly if the player has switched vibration on.
    static void Vibrate();
    // Reports the device's hardware mute switch to analytics.
    static void OnMuteSwitchChanged(bool isMuted);
    std::function<void()> vibrateDevice;  // not set on a device that can't vibrate
};

}  // namespace Quenvel
