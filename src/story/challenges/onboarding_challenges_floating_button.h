#pragma once

#include "engine/scene/one_in_scene.h"
#include "story/buttons/floating_button.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// Leads new players from the chapter to their challenges: a bookmark at the right edge that comes out when a reward
// waits.
class OnboardingChallengesFloatingButton : public FloatingButton,
                                           public OneInScene<OnboardingChallengesFloatingButton> {
  public:
    void Show() override;
    void Hide() override;

    Node& Prize() { return *prize; }
    // A hand points at it, once for each player; it stays until it is tapped.
    void StartTutorialSoon();

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnButtonClick() override;
    void Refresh();
    void ShowCount();
    void OpenChallenges();
    Task<> OpenWhenShown();
    Task<> HideLater();
    void MakeRoomForPhone();
    Task<> StartTutorial();

    Element<Node> prize{this, "prize"};
    Element<Text> completedChallengesLabel{this, "completedChallengesLabel"};
    Element<TimerText> timer{this, "timer"};
    Element<Node> hand{this, "hand"};

    bool isHidingAllowed = true;
    Task<> hiding;
};

}  // namespace Quenvel
