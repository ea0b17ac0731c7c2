#pragma once

#include "engine/motion/tween.h"

namespace Quenvel {

// Lets a page be pulled down: past a third of the way it goes, before that it comes back. Its layout gives the looks
// `pulled` and `atRest`.
class BookPreviewDragger : public Component {
  public:
    Signal<> Hidden;

  private:
    void OnCreated() override;
    void Drag(const Touch& touch);
    void Release();
    Node& Page() const { return static_cast<Node&>(Object()); }

    TweenHandle settling;
};

}  // namespace Quenvel
