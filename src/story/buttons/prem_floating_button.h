#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Offers premium access. Appears after the player's first paid answer and disappears when the player becomes a member.
class PremFloatingButton : public FloatingButton {
  public:
    static bool IsDue();

  private:
    void OnCreated() override;
    void OnButtonClick() override;
    void FlyInFrom(float x, float y);
};

}  // namespace Quenvel
