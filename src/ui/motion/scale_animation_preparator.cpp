#include "ui/motion/scale_animation_preparator.h"

#include "engine/motion/tween.h"
#include "engine/render/screen.h"
#include "engine/view/attributes.h"

namespace Quenvel {

namespace {
constexpr float refScreenHeight = 2436;  // in pixels; the configured scales apply to this height
}

void ScaleAnimationPreparator::PlayIfNeeded(std::string_view screen, std::function<void()> done) {
    const boost::json::value* const row = rows.if_contains(screen);
    if (!row) {
        if (done) done();
        return;
    }
    const float height = Screen::Get().Size().y * Screen::Get().PixelsPerUnit();
    const float growth = (Attribute::Number(*row, "to", 1) - 1) * height / refScreenHeight;
    Animate(static_cast<Node&>(Object()),
            {Property::Scale,
             {},
             1 + growth,
             Attribute::Number(*row, "seconds", 0.3f),
             ParseEase(Attribute::Text(*row, "ease", "out"))},
            std::move(done));
}

}  // namespace Quenvel
