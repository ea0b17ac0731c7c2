#include "engine/view/toggle.h"

#include "engine/motion/tween.h"
#include "engine/view/attributes.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {
void ForEachToggle(Node& node, const std::function<void(Toggle&)>& visit) {
    if (Toggle* const toggle = dynamic_cast<Toggle*>(&node)) visit(*toggle);
    for (Node* const inner : node.Nodes()) ForEachToggle(*inner, visit);
}
}  // namespace

void Toggle::SetOn(bool isOn) {
    if (on == isOn) return;
    on = isOn;
    ShowState(on ? "on" : "off");
    if (Node* const knob = FindNode("knob"); knob && IsActiveInScene()) {
        // The knob may still be moving.
        const float distance = Place().w - Rules().left - Rules().right - knob->Place().w;
        Animate(*knob, {Property::OffsetX, knob->GetPose().offset.x + (on ? -distance : distance), 0, 0.2f});
    }
    if (!on || group.empty()) return;
    Node* window = this;
    while (window->ParentNode() && window->ParentNode()->ParentNode()) window = window->ParentNode();
    ForEachToggle(*window, [this](Toggle& other) {
        if (&other != this && other.group == group) other.SetOn(false);
    });
}

void Toggle::OnTap(const Touch& touch) {
    if (!IsEnabled() || !IsInteractive() || Stage::Get().input.IsDoubleTap()) return;
    if (!on || group.empty()) {
        SetOn(!on);
        const Ref<Toggle> self(this);
        Changed.Raise(on);
        if (!self) return;
    }
    Button::OnTap(touch);
}

const AttributeTable& Toggle::Attributes() const {
    static const AttributeTable attributes = Extend<Toggle>(
        Button::Attributes(), {{"is_on", [](Toggle& t, const auto& v) { t.SetOn(v.as_bool()); }},
                               {"group", [](Toggle& t, const auto& v) { t.group = Attribute::Text(v); }}});
    return attributes;
}

}  // namespace Quenvel
