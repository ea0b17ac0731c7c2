#pragma once

#include "onboarding/steps/onboarding_steps.h"

namespace Quenvel {

// A yes-or-no question. "confirmButton" means yes, all other buttons mean no. The layouts are
// onboarding_step_with_choices, onboarding_step_age_check, onboarding_step_organic and onboarding_step_with_book_view.
class OnboardingStepWithChoices : public OnboardingStepView {
  public:
    Task<bool> Ask(std::string question);

  private:
    void ShowMenuButton(bool isShown);
    void ShowRecommendedBook();

    Element<Button> confirmButton{this, "confirmButton", Optional};
    Element<Button> cancelButton{this, "cancelButton", Optional};
    Element<Button> backButton{this, "backButton", Optional};
    Element<Button> closeButton{this, "closeButton", Optional};
    // For players who are too young: "cancelButton" first shows these two, which lead to the library.
    Element<Button> menuButton{this, "menuButton", Optional};
    Element<Node> goToMenuText{this, "goToMenuText", Optional};
    Element<OnboardingBookPreview> bookView{this, "bookView", Optional};
};

}  // namespace Quenvel
