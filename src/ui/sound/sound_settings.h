#pragma once

#include <functional>
#include <string_view>

#include "analytics/user_property.h"
#include "engine/events/signal.h"

namespace Quenvel {

// A switch of the settings screen. It is kept on this device, and analytics hears of each change.
class StoredSwitch {
  public:
    struct Kind {
        std::string_view setting;  // its name in reports
        std::string_view key;      // where it is stored, 1 when it is on
        int off;                   // what is stored when it is off
        bool needsMusicEnabled;    // it counts as off while the game is silent for everyone
        UserProperty (*property)(bool isOn);
    };
    explicit StoredSwitch(const Kind& itsKind) : kind(itsKind) {}

    bool IsOn() const;
    void Set(bool on);
    void Toggle() { Set(!IsOn()); }
    Signal<bool> Changed;  // whether it counts as on now

    std::string_view Name() const { return kind.setting; }
    bool WasEverSet() const;

  private:
    const Kind& kind;
};

// The player's choices about sound and vibration.
class SoundSettings {
  public:
    SoundSettings();

    StoredSwitch music, sounds, vibration;
    // By the name that a control of a layout gives; none for another name.
    StoredSwitch* Find(std::string_view setting);

    static bool IsVibrationOn();
    static void SetVibrationOn(bool on);
    static Signal<bool>& VibrationChanged();

    // Shakes the phone for a moment, if the player likes that.
    static void Vibrate();
    // For a phone with a switch of its own that silences it.
    static void OnMuteSwitchChanged(bool isMuted);
    std::function<void()> vibrateDevice;  // none on a device without a motor
};

}  // namespace Quenvel
