#pragma once

#include <functional>
#include <map>
#include <string>

#include "story/buttons/floating_button.h"

namespace Quenvel {

// A choice whose free answer was taken although there was a paid one.
struct MissedChoice {
    std::string position;          // of the reader; empty: none
    std::function<void()> goBack;  // brings the story back as it was there
};

// The buttons that float at the edge of the reading scene.
class StorySceneInputController : public Panel {
  public:
    // Those that remote configuration lists, in its order.
    void CreateFloatingButtons();
    void HideFloatingButtons();

    void ShowPremiumButton();
    void HidePremiumButton();

    // Offers for some lines to go back to this choice; the first time in a book a window tells of it.
    void OnFreeChosenOverPaid(MissedChoice choice);

  private:
    void OnCreated() override;
    void OnLineShown();
    void OpenGoBackWindow();
    void RemoveGoBackButton();
    FloatingButton* Find(std::string_view name) const;

    std::map<std::string, Ref<FloatingButton>, std::less<>> buttons;
    MissedChoice missed;
    int linesSinceGoBack = 0;
};

}  // namespace Quenvel
