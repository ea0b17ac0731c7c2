#pragma once

#include "economy/ads/ad_button.h"
#include "engine/view/bars.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// One reward of the carousel. The next ad gives the lit one.
class AdCard : public Panel {
  public:
    void Setup(const Reward& reward, bool isLit);
    Element<Button> greenButton{this, "greenButton"};
};

// The carousel: a row of rewards on a television. A granted reward leaves the row, and the others move up.
class SingleAdRewardsBlock : public Panel {
  public:
    void Setup(const std::string& path);

  private:
    void ShowCards();
    void MoveUp();

    Copies<AdCard> cards{this, "adCardExample"};
    Element<AdButton> adButton{this, "adButton"};
};

// The daily bank: each ad fills it a little more, and it gives its reward when it is full.
class BigAdRewardBlock : public Panel {
  public:
    void Setup(const std::string& path);

  private:
    void Refresh();

    Element<Node> progressFill{this, "progressFill"};
    Element<Text> rewardText{this, "rewardText"};
    Element<ProgressBar> progress{this, "progress"};
    Element<Text> progressText{this, "progressText"};
    Element<Node> timerParent{this, "timerParent"};
    Element<Text> timerText{this, "timerText"};
    Element<Node> claimed{this, "claimed"};
    Element<AdButton> adButton{this, "adButton"};
};

// Shows all free rewards for ads and surveys.
class AdsAllInWindow : public DefaultAnimatedWindow {
  public:
    AdsAllInWindow() : DefaultAnimatedWindow("QuenvelTV") {}

  private:
    void OnStarted() override;
    void RefreshSurveys();

    Element<SingleAdRewardsBlock> singleAdRewardsBlock{this, "singleAdRewardsBlock"};
    Element<BigAdRewardBlock> bigAdRewardBlock{this, "bigAdRewardBlock"};
    Element<Button> pollwickButton{this, "pollwickButton"};
    Element<Text> pollwickButtonText{this, "pollwickButtonText"};
};

// The banner that opens `AdsAllInWindow`, for players in the configured segments: `adsAllIn = "shop"` or `"library"` on
// a node that contains an `OfferBanner`.
class AdsAllInBanner : public Panel {
  public:
    explicit AdsAllInBanner(const json::value& attributeValue);

  private:
    void OnCreated() override;

    const bool isInShop;
    Element<Button> button{this, "banner"};
    Element<Text> title{this, "title"};
    Element<Node> prices{this, "prices"};
    Element<Node> endsIn{this, "endsIn"};
};

}  // namespace Quenvel
