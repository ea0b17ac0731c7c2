#include "library/preview/book_preview_dragger.h"

namespace Quenvel {

namespace {
// As fractions of the page's height.
constexpr float closingDistance = 0.3f;
constexpr float hiddenDistance = 0.8f;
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
    Page().ShowState(down > 0 ? "pulled" : "atRest");
    Node& window = *Page().ParentNode();
    if (!veil) veil = window.MainColor().Get();
    Animate(window, {Property::Fill, {}, VeilAt(down), 0});
}

Color BookPreviewDragger::VeilAt(float down) const {
    const Color clear{veil->r, veil->g, veil->b, 0};
    return Color::Between(*veil, clear, std::min(1.f, down / (hiddenDistance * Page().Place().h)));
}

void BookPreviewDragger::Release() {
    const float down = Page().GetPose().offset.y;
    if (down <= 0) return;
    const float height = Page().Place().h;
    const bool isClosing = down > height * closingDistance;
    const float to = isClosing ? std::max(down, hiddenDistance * height) : 0;
    const float seconds = std::abs(to - down) / unitsPerSecond;
    Animate(*Page().ParentNode(), {Property::Fill, {}, VeilAt(to), seconds});
    settling = Animate(Page(), {Property::OffsetY, {}, to, seconds}, [this, isClosing] {
        if (isClosing)
            Hidden.Raise();
        else
            Page().ShowState("atRest");
    });
}

}  // namespace Quenvel
