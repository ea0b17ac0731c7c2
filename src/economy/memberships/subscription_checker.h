#pragma once

#include "core/game.h"
#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Whether the menu has already offered premium access, in a pop-up or through a link.
struct SubscriptionOffered : Singleton<SubscriptionOffered> {
    bool inThisRun = false;
};

// Offers premium access in the menu to players without it, once per start of the game.
class SubscriptionChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
