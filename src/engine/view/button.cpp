#include "engine/view/button.h"

#include "engine/view/attributes.h"

namespace Quenvel {

void Button::SetEnabled(bool isEnabled) {
    if (enabled == isEnabled) return;
    enabled = isEnabled;
    ShowState(enabled ? "enabled" : "disabled");
}

void Button::Tap() { OnTap({}); }

void Button::OnTap(const Touch& touch) {
    if (enabled && IsActiveInScene() && IsInteractive()) Node::OnTap(touch);
}

bool Button::Apply(std::string_view key, const boost::json::value& value) {
    if (key != "is_enabled") return Node::Apply(key, value);
    SetEnabled(value.as_bool());
    return true;
}

}  // namespace Quenvel
