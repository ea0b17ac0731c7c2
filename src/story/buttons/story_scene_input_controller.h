#pragma once

#include <functional>
#include <map>
#include <string>

#include "story/buttons/floating_button.h"

namespace Quenvel {

// A choice in which the player took a free answer although there was a paid one.
struct MissedChoice {
    std::string position;          // in the script; empty if there is no such choice
    std::function<void()> goBack;  // restores the story's state at that position
};

// The floating buttons at the edge of the reading scene.
class StorySceneInputController : public Panel {
  public:
    // Creates the buttons that the remote configuration lists, in that order.
    void CreateFloatingButtons();
    void HideFloatingButtons();  // except the one for challenges, which hides by itself

    void ShowPremiumButton();
    void HidePremiumButton();

    // Offers to go back to this choice during the next few lines. Another missed choice replaces it, but doesn't extend
    // the offer. The first time in a book, a window explains it.
    void OnFreeChosenOverPaid(MissedChoice choice);

  private:
    void OnCreated() override;
    void OnLineShown();
    void OpenGoBackWindow();
    void RemoveGoBackButton();
    FloatingButton* Find(std::string_view name) const;

    std::map<std::string, Ref<FloatingButton>, std::less<>> buttons;
    MissedChoice missedChoice;
    int linesSinceGoBack = 0;
};

}  // namespace Quenvel
