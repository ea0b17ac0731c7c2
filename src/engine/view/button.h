#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Reacts to taps: listen to `Tapped`. Its layout gives the looks `enabled` and `disabled`.
class Button : public Node {
  public:
    using Node::Node;

    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return enabled; }
    // As if a finger had tapped it, if one could.
    void Tap();

    bool TakesTouches() const override { return true; }
    void OnTap(const Touch& touch) override;
    const AttributeTable& Attributes() const override;

  private:
    bool enabled = true;
};

}  // namespace Quenvel
