#include "ui/widgets/offers_roller.h"

#include "engine/motion/cross_fade.h"
#include "engine/motion/tween.h"
#include "engine/view/pic.h"

namespace Quenvel {

void OffersRoller::OnCreated() {
    roller->PageChanged.Connect(this, [this](int) { ShowPoints(); });
}

void OffersRoller::Setup(bool autoRoll) {
    points.Show(roller->Nodes(), [](VisualPoint& point, Node*) { point.Show(); });
    ShowPoints();
    if (autoRoll) Run(Roll());
}

void OffersRoller::ShowPoints() {
    for (std::size_t i = 0; i < points.Count(); ++i)
        static_cast<int>(i) == roller->Page() ? points[i].Activate() : points[i].Deactivate();
}

// A page that the player has dragged or turned to stays for the full time before the next one follows.
Task<> OffersRoller::Roll() {
    constexpr double secondsToRead = 5;
    const FrameLoop& loop = FrameLoop::Get();
    for (;;) {
        co_await Until([this] { return !roller->IsHeld(); });
        const int shown = roller->Page();
        const double end = loop.Time() + secondsToRead;
        const auto isTurned = [&] { return roller->IsHeld() || roller->Page() != shown; };
        co_await Until([&] { return isTurned() || loop.Time() >= end; });
        const int page = (shown + 1) % roller->Pages();
        const Node& next = *roller->Nodes()[static_cast<std::size_t>(page)];
        if (const Pic* const picture = next.FirstOf<Pic>())  // it must not slide in without its picture
            co_await WaitUntilReady(picture->Shown(), {roller->Place().w, roller->Place().h});
        if (isTurned()) continue;
        if (page > 0)
            roller->GoToPage(page);
        else if (shown > 0)
            StartAgain();
    }
}

// The first page comes from the right, like all others, and pushes the last one out.
void OffersRoller::StartAgain() {
    constexpr float seconds = 0.3f;
    const float width = roller->Place().w;
    const float last = roller->Offset();
    roller->SetOffset(0);
    Animate(*roller->Nodes().front(), {Property::OffsetX, width, 0, seconds});
    Animate(*roller->Nodes().back(), {Property::OffsetX, -last, -last - width, seconds},
            [this] { roller->Nodes().back()->ChangePose().offset.x = 0; });
}

}  // namespace Quenvel
