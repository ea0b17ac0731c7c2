#include "ui/widgets/small_widgets.h"

namespace Quenvel {

void ItemChosenBadge::FadeTo(float opacity, float seconds, Action done) {
    fading.Finish();
    fading = Animate(static_cast<Node&>(Object()), {Property::Opacity, {}, opacity, seconds}, std::move(done));
}

void LocksSpriteSwitcher::SetLocks(int count) {
    const std::vector<Node*>& images = static_cast<Node&>(Object()).Nodes();
    if (count > 0 && count <= std::ssize(images)) images[static_cast<std::size_t>(count - 1)]->SetActive(true);
}

void LocksSpriteSwitcher::HideImages() {
    for (Node* const image : static_cast<Node&>(Object()).Nodes()) image->SetActive(false);
}

void VisualPoint::SetState(bool active, bool pulses, bool looksActive) {
    Node& node = static_cast<Node&>(Object());
    if (pulses) Animate(node, {Property::Scale, 1.5f, 1, 0.3f});
    isActive = active;
    node.ShowState(looksActive ? "on" : "off");
}

}  // namespace Quenvel
