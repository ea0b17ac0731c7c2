#include "ui/widgets/time_filling_slider.h"

#include <cmath>

#include "engine/view/attributes.h"

namespace Quenvel {

TimeFillingSlider::TimeFillingSlider(const boost::json::value& settings)
    : timerDuration(Attribute::Number(settings, "seconds", 7)), drains(Attribute::Flag(settings, "drains")) {}

void TimeFillingSlider::StartFill(std::function<void()> onFilled) {
    ResetFill();
    filled = std::move(onFilled);
    running = true;
}

void TimeFillingSlider::ResetFill() {
    running = false;
    filled = nullptr;
    elapsed = 0;
    Show();
}

void TimeFillingSlider::OnUpdate(double seconds) {
    if (!running || paused) return;
    if (elapsed < timerDuration) {
        elapsed += seconds;
        Show();
    } else {
        running = false;
        if (const auto action = std::exchange(filled, nullptr)) action();
    }
}

void TimeFillingSlider::Show() {
    Node& node = static_cast<Node&>(Object());
    Node* const inner = node.FindNode("bar");
    const float progress = timerDuration > 0 ? std::min(1.f, static_cast<float>(elapsed) / timerDuration) : 1;
    (inner ? *inner : node).SetFilled(drains ? 1 - progress : progress);
    if (Node* const label = node.FindNode("seconds"))
        label->SetText(fmt::format("{:.0f}", std::nearbyint(std::max(0., timerDuration - elapsed))));
}

}  // namespace Quenvel
