#pragma once

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/screen.h"

namespace Quenvel {

// The strips at the top and bottom of the screen that the device's camera and system bars cover, in screen units. Both
// are 0 on a desktop. The layout function `Window` keeps its content clear of them. Other layouts use these attributes:
//     Column { safeArea = true, … }    keeps the content between the strips
//     Row { safeArea = "bottom", … }   for an element at this edge: makes it higher and keeps the content off the strip
//     Box { safeBar = "top", … }       makes the element as high as the strip
class SafeArea : public Owner, public Singleton<SafeArea> {
  public:
    SafeArea() {
        FrameLoop::Get().During(Phase::Layout).Connect(this, [this](double) {
            SetWindow(Screen::Get().Size() - Screen::Get().ToUnits({0, 0}) * 2);
        });
    }

    void Set(float topStrip, float bottomStrip) {
        if (top == topStrip && bottom == bottomStrip) return;
        top = topStrip;
        bottom = bottomStrip;
        Changed.Raise();
    }
    float Top() const { return top; }
    float Bottom() const { return bottom; }
    Signal<> Changed;

    // The size of the window in the same units. The game is always upright, even in a wide window.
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
