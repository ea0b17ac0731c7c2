#pragma once

#include "economy/ads/ad_rewards.h"
#include "engine/view/button.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A button that shows an advertisement for a reward: there is one to watch, or the next one comes in a while, or there
// is none just now. Looks: the piece `AdButton`.
class AdButton : public Panel {
  public:
    // `changed` is called when one has been watched and its reward seen.
    void Setup(const AdReward& itsReward, std::string itsPath, std::function<void()> whenSeen);
    // Whether there is one to watch now.
    bool IsReady() const;
    void Watch();

  private:
    void Refresh();

    const AdReward* reward = nullptr;
    std::string path;
    std::function<void()> seen;
    Element<Node> videoContainer{this, "videoContainer"};
    Element<Node> timerContainer{this, "timerContainer"};
    Element<Text> timerText{this, "timerText"};
    Element<Node> unavailableText{this, "unavailableText"};
};

// The same as a small panel of the shop, which looks for an advertisement when there was none. Elements: buyButton,
// countLabel, priceLabel.
class FreeAdPanel : public Panel {
  public:
    void Setup(const AdReward& itsReward, const std::string& brings, std::string itsPath);

  private:
    void OnDestroyed() override;
    void Refresh();
    void Watch();
    void LookForAnother();
    void StopLooking();

    const AdReward* reward = nullptr;
    std::string path;
    bool isLooking = false;
    Element<Button> buyButton{this, "buyButton"};
    Element<Text> countLabel{this, "countLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
};

}  // namespace Quenvel
