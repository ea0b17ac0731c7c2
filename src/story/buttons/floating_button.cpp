#include "story/buttons/floating_button.h"

#include "engine/view/stage.h"

namespace Quenvel {

void FloatingButton::OnCreated() { Root().Tapped.Connect(this, &FloatingButton::OnButtonClick); }

void FloatingButton::Slide(bool isHidden) {
    if (std::exchange(hidden, isHidden) == isHidden) return;
    constexpr float seconds = 0.3f;
    constexpr float iconWidth = 104;  // what stays to be seen
    Stage::Get().LayOut();
    const float behindTheEdge = Screen::width - iconWidth - (Root().OnStage().x - Root().GetPose().offset.x);
    Animate(Root(), {Property::OffsetX, {}, isHidden ? behindTheEdge : 0, seconds});
    Animate(Root(), {Property::Opacity, {}, isHidden ? 0.5f : 1, seconds});
}

}  // namespace Quenvel
