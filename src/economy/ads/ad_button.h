#pragma once

#include "economy/ads/ad_rewards.h"
#include "engine/view/button.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A button that shows an ad for a reward. While none can be watched, it shows the remaining time, or that no ad is
// loaded. Drawn by the layout function `AdButton`.
class AdButton : public Panel {
  public:
    // Calls `onRewardSeen` each time the player has watched an ad and seen the reward.
    void Setup(const AdReward& adReward, std::string screenPath, std::function<void()> onRewardSeen);
    // Whether an ad can be watched now.
    bool IsReady() const;
    void Watch();

  private:
    void Refresh();

    const AdReward* reward = nullptr;
    std::string path;
    std::function<void()> onSeen;
    Element<Node> videoContainer{this, "videoContainer"};
    Element<Node> timerContainer{this, "timerContainer"};
    Element<Text> timerText{this, "timerText"};
    Element<Node> unavailableText{this, "unavailableText"};
};

// The same as a small panel of the shop. If no ad could be shown, it looks for another one. Elements: buyButton,
// countLabel, priceLabel.
class FreeAdPanel : public Panel {
  public:
    void Setup(const AdReward& adReward, const std::string& rewardText);

  private:
    void OnDestroyed() override;
    void Refresh();
    void Watch();
    void LookForAnother();
    void StopLooking();

    const AdReward* reward = nullptr;
    bool isLooking = false;
    Element<Button> buyButton{this, "buyButton"};
    Element<Text> countLabel{this, "countLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
};

}  // namespace Quenvel
