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

const AttributeTable& Button::Attributes() const {
    static const AttributeTable attributes = Extend<Button>(
        Node::Attributes(), {{"is_enabled", [](Button& b, const auto& v) { b.SetEnabled(v.as_bool()); }}});
    return attributes;
}

}  // namespace Quenvel
