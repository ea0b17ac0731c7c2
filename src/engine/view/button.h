#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Raises `Tapped` when it is tapped. Its layout defines the looks `enabled` and `disabled`.
class Button : public Node {
  public:
    using Node::Node;

    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return enabled; }
    // Acts like a tap by the player. Does nothing if the button can't be tapped.
    void Tap();

    bool TakesTouches() const override { return true; }
    void OnTap(const Touch& touch) override;
    const AttributeTable& Attributes() const override;

  private:
    bool enabled = true;
};

}  // namespace Quenvel
