#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "economy/rewards/reward_service.h"
#include "engine/motion/tween.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct PackRewardData {
    std::optional<RewardUIData> ui;
    std::vector<Reward> rewards;
    // Shows an advertisement, gives the same once more if it was watched, and calls back. Empty: not offered.
    std::function<void(std::function<void()> done)> giveAgainForAd;
};

// What the player has just received, in the light of a lamp.
class PackRewardWindow : public DefaultAnimatedWindow, public IParametrizedWindow<PackRewardData> {
  public:
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnBackKey() override { Close(); }
    void ShowRewards();
    void Arrive();
    void GiveAgain();

    Element<Node> positions{this, "positions"};
    Copies<Node> items{this, "item"};
    Element<Text> header{this, "header"};
    Element<Node> lamp{this, "lamp"};
    Element<Node> buttons{this, "buttons"};
    Element<Button> collect{this, "collect"};
    Element<Button> continueButton{this, "continueButton"};
    Element<Button> adButton{this, "adButton"};
    Element<Node> again{this, "again"};
    TweenHandle arriving;
};

}  // namespace Quenvel
