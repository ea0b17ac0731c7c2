#pragma once

#include <functional>

#include "engine/motion/tween.h"

namespace Quenvel {

// The mark on what the player has chosen. It starts unseen.
class ItemChosenBadge : public Component {
  public:
    using Action = std::function<void()>;

    // One that still fades is at its end first, and its action is called.
    void FadeTo(float opacity, float seconds, Action done = {});
    void Show(float seconds = 0.2f, Action done = {}) { FadeTo(1, seconds, std::move(done)); }
    void Hide(float seconds = 0.2f, Action done = {}) { FadeTo(0, seconds, std::move(done)); }

  private:
    void OnCreated() override { FadeTo(0, 0); }
    TweenHandle fading;
};

// A dot that says which page of several is shown, as the piece `PageDot` draws it. It pulses when it changes.
class VisualPoint : public Component {
  public:
    void Activate() { Become(true, !isActive, true); }
    void Deactivate() { Become(false, isActive, false); }
    // For points that are all set anew: it looks like the others, and its next `Activate` does not pulse.
    void ShowInactiveColour() { Become(true, isActive, false); }
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

  private:
    void Become(bool active, bool pulses, bool looksActive);
    bool isActive = false;
};

}  // namespace Quenvel
