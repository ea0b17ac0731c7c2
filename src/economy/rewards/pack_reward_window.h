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
    // Shows an ad, grants the same rewards again if it was watched, and then calls `done`. Empty if this isn't offered.
    std::function<void(std::function<void()> done)> giveAgainForAd;
};

// Shows the rewards that the player has just received, lit by a lamp.
class PackRewardWindow : public DefaultAnimatedWindow, public IParametrizedWindow<PackRewardData> {
  public:
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnBackKey() override { Close(); }
    void ShowRewards();
    void PlayEntrance();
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
    TweenHandle entrance;
};

}  // namespace Quenvel
