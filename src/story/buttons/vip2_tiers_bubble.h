#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Leads to the season ticket. It goes when the player has one.
class Vip2TiersBubble : public FloatingButton {
  private:
    void OnCreated() override;
    void OnButtonClick() override;
};

}  // namespace Quenvel
