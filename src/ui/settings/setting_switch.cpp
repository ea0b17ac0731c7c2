#include "ui/settings/setting_switch.h"

#include "engine/view/attributes.h"

namespace Quenvel {

namespace {
StoredSwitch& Find(const std::string& name) {
    if (StoredSwitch* const stored = SoundSettings::Get().Find(name)) return *stored;
    throw std::invalid_argument("no such setting: " + name);
}
}  // namespace

SettingSwitch::SettingSwitch(const boost::json::value& name) : stored(Find(Attribute::Text(name))) {}

void SettingSwitch::OnCreated() {
    Toggle& toggle = dynamic_cast<Toggle&>(Object());
    toggle.SetOn(stored.IsOn());
    toggle.Changed.Connect(this, [this](bool isOn) { stored.Set(isOn); });
    stored.Changed.Connect(this, [&toggle](bool isOn) { toggle.SetOn(isOn); });
}

}  // namespace Quenvel
