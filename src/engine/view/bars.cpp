#include "engine/view/bars.h"

#include "engine/view/attributes.h"

namespace Quenvel {

void ProgressBar::SetFilled(float share) { filled = std::clamp(share, 0.f, 1.f); }

void ProgressBar::DrawContent(const DrawPass& pass, const Rect& rect) {
    if (filled <= 0) return;
    // The least that shows is a dot.
    pass.painter.Box(DrawingId(2), {rect.x, rect.y, std::max(rect.w * filled, std::min(rect.w, rect.h)), rect.h},
                     {.fill = bar.Get(), .radius = GetLook().radius});
}

bool ProgressBar::Apply(std::string_view key, const boost::json::value& value) {
    if (key == "filled") {
        SetFilled(Attribute::Number(value));
    } else if (key == "bar") {
        bar = Attribute::Colour(value);
    } else {
        return Node::Apply(key, value);
    }
    return true;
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

bool Slider::Apply(std::string_view key, const boost::json::value& given) {
    if (key != "filled") return Node::Apply(key, given);
    SetValue(Attribute::Number(given));
    return true;
}

}  // namespace Quenvel
