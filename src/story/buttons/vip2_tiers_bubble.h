#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Offers the VIP pass. Disappears when the player buys it.
class Vip2TiersBubble : public FloatingButton {
  private:
    void OnCreated() override;
    void OnButtonClick() override;
};

}  // namespace Quenvel
