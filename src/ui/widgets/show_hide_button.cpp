#include "ui/widgets/show_hide_button.h"

#include "engine/motion/tween.h"
#include "engine/view/attributes.h"
#include "ui/widgets/widget_attributes.h"

namespace Quenvel {

ShowHideButton::ShowHideButton(const boost::json::value& settings)
    : moved(Attribute::Text(settings, "moves")),
      distance(Attribute::Number(settings, "distance", 0)),
      seconds(Attribute::Number(settings, "seconds", 0.2f)) {}

void ShowHideButton::OnCreated() { static_cast<Node&>(Object()).Tapped.Connect(this, &ShowHideButton::OnButtonClick); }

void ShowHideButton::OnButtonClick() {
    isShown = !isShown;
    Node& button = static_cast<Node&>(Object());
    Animate(button, {Property::Turn, {}, isShown ? 180.f : 0.f, seconds});
    if (Node* const panel = moved.empty() ? nullptr : FindNearest(button, moved))
        Animate(*panel, {Property::OffsetY, {}, isShown ? distance : 0.f, seconds});
    StateChanged.Raise(isShown);
}

}  // namespace Quenvel
