#pragma once

#include "economy/ads/ad_button.h"
#include "engine/view/bars.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// One reward of the row. The lit one is paid by the next advertisement.
class AdCard : public Panel {
  public:
    void Setup(const Reward& reward, bool isLit);
    Element<Button> greenButton{this, "greenButton"};
};

// A row of rewards on a television. What was paid leaves it, and the others move up.
class SingleAdRewardsBlock : public Panel {
  public:
    void Setup(const std::string& path);

  private:
    void ShowCards();
    void MoveUp();

    Copies<AdCard> cards{this, "adCardExample"};
    Element<AdButton> adButton{this, "adButton"};
};

// Fills with each advertisement of a day and pays when it is full.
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

// All that advertisements and surveys bring for free, in one place.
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

// The way there, for those whom it is for: adsAllIn = "shop" or "library" on what holds the piece `OfferBanner`.
class AdsAllInBanner : public Panel {
  public:
    explicit AdsAllInBanner(const json::value& where);

  private:
    void OnCreated() override;

    const bool isInShop;
    Element<Button> button{this, "banner"};
    Element<Text> title{this, "title"};
    Element<Node> prices{this, "prices"};
    Element<Node> endsIn{this, "endsIn"};
};

}  // namespace Quenvel
