#pragma once

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// The strips at the upper and lower edge that a phone's camera and system bars cover, in units of the screen. A window
// on a desktop has none. Layouts keep clear of them:
//     Column { safeArea = true, … }    its content stays between them
//     Box { safeBar = "top", … }       is as high as the strip
class SafeArea {
  public:
    static SafeArea& Get() { return Game::The<SafeArea>(); }

    void Set(float topStrip, float bottomStrip) {
        if (top == topStrip && bottom == bottomStrip) return;
        top = topStrip;
        bottom = bottomStrip;
        Changed.Raise();
    }
    float Top() const { return top; }
    float Bottom() const { return bottom; }
    Signal<> Changed;

  private:
    float top = 0;
    float bottom = 0;
};

}  // namespace Quenvel
