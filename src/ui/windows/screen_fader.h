#pragma once

#include <functional>

#include "core/game.h"
#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Covers the screen with the open book's picture and a beating heart while the scene behind it changes.
class ScreenFader : public Panel {
  public:
    // Covers the change from a chapter back to the menu. In other scenes it does nothing and returns false.
    static bool TryFadeInCurrentScene();
    static void SetFaderVisible(bool isVisible, bool isBlack);
    static void FadeOut(float seconds = 0.25f, float delay = 0);

    // Returns the cover of the book that is open or was read last. Set by the library.
    struct Cover : Singleton<Cover> {
        std::function<PicturePtr()> current;
    };

  private:
    static ScreenFader& Get();
    void FadeIn(float seconds, std::function<void()> done);
    void ShowBook();

    Element<Pic> image{this, "image"};
    Element<Node> heart{this, "heart"};
    TweenHandle fading;  // a new fade replaces the previous one
};

}  // namespace Quenvel
