#pragma once

#include "engine/current.h"
#include "story/buttons/floating_button.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// Takes new players from a chapter to their challenges. A bookmark at the right edge, which slides out when there is a
// reward to collect.
class OnboardingChallengesFloatingButton : public FloatingButton, public Current<OnboardingChallengesFloatingButton> {
  public:
    void Show() override;
    void Hide() override;

    Node& Prize() { return *prize; }
    // Shows a hand that points at the button, once per player. The button then stays visible until it is tapped.
    void StartTutorialSoon();

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnButtonClick() override;
    void Refresh();
    void ShowCount();
    void OpenChallenges();
    Task<> HideLater();
    void UpdateVisibility();
    Task<> StartTutorial();

    Element<Node> prize{this, "prize"};
    Element<Text> completedChallengesLabel{this, "completedChallengesLabel"};
    Element<TimerText> timer{this, "timer"};
    Element<Node> hand{this, "hand"};

    bool isHidingAllowed = true;
    Task<> hiding;
};

}  // namespace Quenvel
