#include "engine/view/bars.h"

#include "engine/view/attributes.h"

namespace Quenvel {

void ProgressBar::SetFilled(float share) { filled = std::clamp(share, 0.f, 1.f); }

void ProgressBar::DrawContent(const DrawPass& pass, const Rect& rect) {
    if (filled <= 0) return;
    // The filled part is at least a dot.
    pass.painter.Box(DrawingId(2), {rect.x, rect.y, std::max(rect.w * filled, std::min(rect.w, rect.h)), rect.h},
                     {.fill = bar.Get(), .radius = GetLook().radius});
}

const AttributeTable& ProgressBar::Attributes() const {
    static const AttributeTable attributes = Extend<ProgressBar>(
        Node::Attributes(), {{"filled", [](ProgressBar& b, const auto& v) { b.SetFilled(Attribute::Number(v)); }},
                             {"bar", [](ProgressBar& b, const auto& v) { b.bar = Attribute::ColorOf(v); }}});
    return attributes;
}

void Slider::SetValue(float newValue) {
    value = std::clamp(newValue, 0.f, 1.f);
    if (Node* const knob = FindNode("knob")) knob->ChangeRules().anchor.x = value;
    if (ProgressBar* const bar = FirstOf<ProgressBar>()) bar->SetFilled(value);
}

void Slider::OnDrag(const Touch& touch) {
    const Rect rect = OnStage();
    const Node* const knob = FindNode("knob");
    const float margin = knob ? knob->OnStage().w / 2 : 0;
    SetValue((touch.at.x - rect.x - margin) / std::max(1.f, rect.w - 2 * margin));
    Changed.Raise(value);
}

void Slider::OnDragEnd(const Touch&) { Settled.Raise(value); }

void Slider::OnTap(const Touch& touch) {
    const Ref<Slider> self(this);
    OnDrag(touch);
    if (self) Settled.Raise(value);
}

const AttributeTable& Slider::Attributes() const {
    static const AttributeTable attributes = Extend<Slider>(
        Node::Attributes(), {{"filled", [](Slider& s, const auto& v) { s.SetValue(Attribute::Number(v)); }}});
    return attributes;
}

}  // namespace Quenvel
