#pragma once

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Offers premium access, from the player's first paid answer on. It goes when the player becomes a member.
class PremFloatingButton : public FloatingButton {
  public:
    static bool IsDue();

  private:
    void OnCreated() override;
    void OnButtonClick() override;
    void ComeFrom(float x, float y);
};

}  // namespace Quenvel
