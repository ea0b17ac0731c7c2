#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Covers the screen with the open book's picture and a beating heart while the scene behind it changes.
class ScreenFader : public Panel {
  public:
    // Covers the way from a chapter back to the menu; in other scenes it does nothing.
    static bool TryFadeInCurrentScene();
    static void SetFaderVisible(bool isVisible, bool isBlack);
    static void FadeOut(float seconds = 0.25f, float delay = 0);

    // The book that is open or was read last; the library says which.
    struct Cover {
        std::function<PicturePtr()> current;
    };

  private:
    static ScreenFader& Get();
    void FadeIn(float seconds, std::function<void()> done);
    void ShowBook();

    Element<Pic> image{this, "image"};
    Element<Node> heart{this, "heart"};
    TweenHandle fading;  // a new fade takes the place of the last one
};

// Covers everything and takes all touches while something slow is under way. Calls don't add up: one `Hide` ends it.
// When an answer takes long the player may go on without it, and `left` is told: what still comes counts.
class LoadingOverlay {
  public:
    static void Show(std::function<void()> left = {});
    static void Hide();
    static bool IsShown();

  private:
    Ref<Node> shown;
};

}  // namespace Quenvel
