#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Offers premium access in the menu to players without it, once per start of the game.
class SubscriptionChecker : public IPopUp {
  public:
    void Init() override { wasShown = false; }
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;

  private:
    bool wasShown = false;
};

}  // namespace Quenvel
