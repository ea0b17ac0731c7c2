#pragma once

#include "onboarding/steps/onboarding_steps.h"

namespace Quenvel {

// A question that buttons answer: "confirmButton" says yes, all others say no. Its layouts:
// onboarding_step_with_choices, onboarding_step_age_check, onboarding_step_organic and onboarding_step_with_book_view.
class OnboardingStepWithChoices : public OnboardingStepView {
  public:
    Task<bool> Ask(std::string question);

  private:
    void ShowWayToMenu(bool isShown);
    void ShowRecommendedBook();

    Element<Button> confirmButton{this, "confirmButton", Optional};
    Element<Button> cancelButton{this, "cancelButton", Optional};
    Element<Button> backButton{this, "backButton", Optional};
    Element<Button> closeButton{this, "closeButton", Optional};
    // Players who are too young are first told that there are other shelves.
    Element<Button> menuButton{this, "menuButton", Optional};
    Element<Node> goToMenuText{this, "goToMenuText", Optional};
    Element<OnboardingBookPreview> bookView{this, "bookView", Optional};
};

}  // namespace Quenvel
