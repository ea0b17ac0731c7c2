#pragma once

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/screen.h"

namespace Quenvel {

// The strips at the upper and lower edge that a phone's camera and system bars cover, in units of the screen. A window
// on a desktop has none. Layouts keep clear of them, those of `Window` by themselves:
//     Column { safeArea = true, … }    its content stays between them
//     Row { safeArea = "bottom", … }   stands at that edge; its content stays above the strip, and it is higher by that
//     Box { safeBar = "top", … }       is as high as the strip
class SafeArea : public Owner {
  public:
    SafeArea() {
        FrameLoop::Get().During(Phase::Layout).Connect(this, [this](double) {
            SetWindow(Screen::Get().Size() - Screen::Get().ToUnits({0, 0}) * 2);
        });
    }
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

    // The window's size, in the same units. The game stands upright in it, whatever its shape is.
    void SetWindow(Vec size) {
        if (window == size) return;
        window = size;
        ResolutionChanged.Raise();
    }
    bool IsLandscape() const { return window.x > window.y; }
    Signal<> ResolutionChanged;

  private:
    float top = 0;
    float bottom = 0;
    Vec window = Screen::Get().Size();
};

}  // namespace Quenvel
