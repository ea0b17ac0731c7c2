#pragma once

#include "ui/windows/base_window.h"
#include "userdata/sections/challenges_data.h"

namespace Quenvel {

// A strip at the upper edge that says what is done and what waits for it. It takes no touches and goes by itself.
class ComplitedChallengePopUpWindow : public BaseWindow {
  public:
    explicit ComplitedChallengePopUpWindow(NewChallenge itsChallenge) : challenge(std::move(itsChallenge)) {}

  private:
    void OnCreated() override;
    Task<> ShowBriefly();
    bool LeadToButton();
    void FlyReward();

    const NewChallenge challenge;
    Element<Node> strip{this, "strip"};
    Element<Text> headerLabel{this, "headerLabel"};
    Element<Node> prize{this, "prize"};
};

}  // namespace Quenvel
