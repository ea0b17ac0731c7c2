#include "library/preview/book_preview_dragger.h"

namespace Quenvel {

namespace {
constexpr float closingDistance = 0.3f;  // as a fraction of the page's height
constexpr float unitsPerSecond = 5000;
}  // namespace

void BookPreviewDragger::OnCreated() {
    Page().Dragged.Connect(this, &BookPreviewDragger::Drag);
    Page().Released.Connect(this, [this](const Touch&) { Release(); });
}

void BookPreviewDragger::Drag(const Touch& touch) {
    if (!Page().IsInteractive()) return;
    settling.Stop();
    float& down = Page().ChangePose().offset.y;
    if (down <= 0 && touch.step.y <= 0) return;
    down = std::max(0.f, down + touch.step.y);
    Page().ShowState("pulled");
}

void BookPreviewDragger::Release() {
    const float down = Page().GetPose().offset.y;
    if (down <= 0) return;
    const float height = Page().Place().h;
    const bool isClosing = down > height * closingDistance;
    const float to = isClosing ? height : 0;
    settling = Animate(Page(), {Property::OffsetY, {}, to, std::abs(to - down) / unitsPerSecond}, [this, isClosing] {
        if (isClosing)
            Hidden.Raise();
        else
            Page().ShowState("atRest");
    });
}

}  // namespace Quenvel
