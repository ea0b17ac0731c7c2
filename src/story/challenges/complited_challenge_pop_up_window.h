#pragma once

#include "ui/windows/base_window.h"
#include "userdata/sections/challenges_data.h"

namespace Quenvel {

// A banner at the top of the screen with the completed challenge and its reward. It ignores touches and closes by
// itself.
class ComplitedChallengePopUpWindow : public BaseWindow {
  public:
    explicit ComplitedChallengePopUpWindow(NewChallenge challenge) : challenge(std::move(challenge)) {}

  private:
    void OnCreated() override;
    Task<> ShowBriefly();
    bool ShowChallengesButton();
    void FlyReward();

    const NewChallenge challenge;
    Element<Node> strip{this, "strip"};
    Element<Text> headerLabel{this, "headerLabel"};
    Element<Node> prize{this, "prize"};
};

}  // namespace Quenvel
