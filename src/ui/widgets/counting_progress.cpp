#include "ui/widgets/counting_progress.h"

#include "engine/motion/tween.h"
#include "engine/text/strings.h"
#include "engine/view/attributes.h"
#include "engine/view/text.h"

namespace Quenvel {

CountingProgress::CountingProgress(const boost::json::value& settings) : format(Attribute::Text(settings, "format")) {
    if (!settings.is_object()) return;
    if (const boost::json::value* const range = settings.get_object().if_contains("range")) {
        const std::vector<float> ends = Attribute::Numbers(*range, 2);
        min = value = ends[0];
        max = ends[1];
    }
}

Node& CountingProgress::Bar() const {
    Node& node = static_cast<Node&>(Object());
    Node* const inner = node.FindNode("bar");
    return inner ? *inner : node;
}

void CountingProgress::SetRange(float newMin, float newMax) {
    min = newMin;
    max = newMax;
    SetProgress(value);
}

void CountingProgress::SetProgress(float newValue) {
    value = newValue;
    Animate(Bar(), {Property::Filled, {}, Share(), 0});
    RefreshLabel();
}

void CountingProgress::AnimateTo(float newValue, float seconds) {
    value = newValue;
    Animate(Bar(), {Property::Filled, {}, Share(), std::abs(Share() - Bar().Filled()) * seconds, Ease::Linear});
    RefreshLabel();
}

void CountingProgress::RefreshLabel() {
    if (Text* const label = static_cast<Node&>(Object()).FirstOf<Text>(); label && !format.empty())
        label->SetText(ReplacePlaceholders(format, {fmt::format("{}", value), fmt::format("{}", max)}));
}

}  // namespace Quenvel
