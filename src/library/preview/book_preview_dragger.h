#pragma once

#include "engine/motion/tween.h"

namespace Quenvel {

// Lets the player close a page by dragging it down. If it is released too early, it moves back. The window behind the
// page becomes clear on the way. The page's layout defines the states `pulled` and `atRest`.
class BookPreviewDragger : public Component {
  public:
    Signal<> Hidden;  // only a strip of the page is left on the screen

  private:
    void OnCreated() override;
    void Drag(const Touch& touch);
    void Release();
    Node& Page() const { return static_cast<Node&>(Object()); }
    Color VeilAt(float down) const;

    std::optional<Color> veil;  // of the window, when the page is at rest
    TweenHandle settling;
};

}  // namespace Quenvel
