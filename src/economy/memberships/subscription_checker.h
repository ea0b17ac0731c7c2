#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Offers a membership to players who have none, once for each visit of the menu.
class SubscriptionChecker : public IPopUp {
  public:
    void Init() override { wasShown = false; }
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;

  private:
    bool wasShown = false;
};

}  // namespace Quenvel
