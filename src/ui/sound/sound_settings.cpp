#include "ui/sound/sound_settings.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/settings.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "engine/storage/device_settings.h"

namespace Quenvel {

namespace {
constexpr StoredSwitch::Kind musicKind{"music", "music_on", -1, true, &properties::SoundEnabled};
constexpr StoredSwitch::Kind soundsKind{"sounds", "sounds_on", -1, true, &properties::SoundSwitch};
constexpr StoredSwitch::Kind vibrationKind{"vibration", "vibration_on", 0, false, &properties::VibrationEnabled};
}  // namespace

bool StoredSwitch::IsOn() const {
    if (kind.needsMusicEnabled && !RemoteConfigProvider::IsEnabled(keys::MusicEnabled)) return false;
    return DeviceSettings::Get().GetInt(kind.key, 1) != kind.off;
}

bool StoredSwitch::HasStoredValue() const { return DeviceSettings::Get().Has(kind.key); }

void StoredSwitch::Set(bool on) {
    DeviceSettings::Get().Set(kind.key, on ? 1 : kind.off);
    Changed.Raise(IsOn());
    AnalyticsSender::SetUserProperty(kind.property(on));
    AnalyticsSender::SendEvent(events::SettingChangedShort(kind.setting, on ? "on" : "off", GetScreenPath()));
}

SoundSettings::SoundSettings() : music(musicKind), sounds(soundsKind), vibration(vibrationKind) {}

StoredSwitch* SoundSettings::Find(std::string_view setting) {
    for (StoredSwitch* const candidate : {&music, &sounds, &vibration})
        if (candidate->Name() == setting) return candidate;
    return nullptr;
}

bool SoundSettings::IsVibrationOn() { return Get().vibration.IsOn(); }
void SoundSettings::SetVibrationOn(bool on) { Get().vibration.Set(on); }
Signal<bool>& SoundSettings::VibrationChanged() { return Get().vibration.Changed; }

void SoundSettings::OnMuteSwitchChanged(bool isMuted) {
    if (!RemoteConfigProvider::IsEnabled(keys::MusicEnabled)) return;
    AnalyticsSender::SendEvent(events::SettingChangedShort("mute_switch", isMuted ? "muted" : "unmuted", "device"));
    AnalyticsSender::SetUserProperty(properties::DeviceMuted(!isMuted));
}

void SoundSettings::Vibrate() {
    const SoundSettings& settings = Get();
    if (settings.vibrateDevice && settings.vibration.IsOn() && RemoteConfigProvider::IsEnabled(keys::MusicEnabled))
        settings.vibrateDevice();
}

}  // namespace Quenvel
