#pragma once

#include <functional>
#include <string>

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

// How many new things there are, as the piece `NewBadge` draws it. It has a second look for when none of them matters.
class HaveNewBadge : public Component {
  public:
    void SetCount(int count) { Self().SetText(std::to_string(count)); }
    void SetVisible(bool isVisible) { Self().SetActive(isVisible); }
    void SetActive(bool isActive) { Self().ShowState(isActive ? "on" : "off"); }

  private:
    Node& Self() const { return static_cast<Node&>(Object()); }
};

// Labels that always say the same, such as those of a button's looks.
class MultipleTexts : public Component {
  public:
    void SetText(std::string_view markup) {
        for (Node* const label : static_cast<Node&>(Object()).Nodes()) label->SetText(markup);
    }
};

// Pictures of which each stands for a number of locks that are left, from one on.
class LocksSpriteSwitcher : public Component {
  public:
    void SetLocks(int count);  // the others stay as they are
    void DecreaseLocksWithAnimation(int count) {
        HideImages();
        SetLocks(count);
    }
    void HideImages();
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
