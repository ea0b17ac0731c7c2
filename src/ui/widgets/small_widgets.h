#pragma once

#include <functional>
#include <string>

#include "engine/motion/tween.h"

namespace Quenvel {

// The badge on the item that the player has chosen. Hidden at first.
class ItemChosenBadge : public Component {
  public:
    using Action = std::function<void()>;

    // If a fade is still running, it is completed first and its callback is called.
    void FadeTo(float opacity, float seconds, Action done = {});
    void Show(float seconds = 0.2f, Action done = {}) { FadeTo(1, seconds, std::move(done)); }
    void Hide(float seconds = 0.2f, Action done = {}) { FadeTo(0, seconds, std::move(done)); }

  private:
    void OnCreated() override { FadeTo(0, 0); }
    TweenHandle fading;
};

// Shows the number of new items, drawn by the layout function `NewBadge`. `SetActive(false)` gives it a muted look.
class HaveNewBadge : public Component {
  public:
    void SetCount(int count) { Self().SetText(std::to_string(count)); }
    void SetVisible(bool isVisible) { Self().SetActive(isVisible); }
    void SetActive(bool isActive) { Self().ShowState(isActive ? "on" : "off"); }

  private:
    Node& Self() const { return static_cast<Node&>(Object()); }
};

// Several labels that always show the same text, such as those for the states of a button.
class MultipleTexts : public Component {
  public:
    void SetText(std::string_view markup) {
        for (Node* const label : static_cast<Node&>(Object()).Nodes()) label->SetText(markup);
    }
};

// Shows how many locks are left: the first child is the picture for one lock, the second for two, and so on.
class LocksSpriteSwitcher : public Component {
  public:
    void SetLocks(int count);  // doesn't hide the other pictures
    void DecreaseLocksWithAnimation(int count) {
        HideImages();
        SetLocks(count);
    }
    void HideImages();
};

// A dot that stands for a page and is highlighted while the page is shown. Drawn by the layout function `PageDot`. It
// pulses when its state changes.
class VisualPoint : public Component {
  public:
    void Activate() { SetState(true, !isActive, true); }
    void Deactivate() { SetState(false, isActive, false); }
    // For resetting all dots at once: gives the dot the inactive look, but its next `Activate` doesn't pulse.
    void ShowInactiveColour() { SetState(true, isActive, false); }
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

  private:
    void SetState(bool active, bool pulses, bool looksActive);
    bool isActive = false;
};

}  // namespace Quenvel
