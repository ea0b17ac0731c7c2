#pragma once

#include "economy/offers/top_up_liveops.h"
#include "engine/view/node_kinds.h"
#include "ui/widgets/small_widgets.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Shows one goal: the progress, the rewards, and a button that claims them or opens the shop.
class TopUpLiveopsReward : public Panel {
  public:
    void Setup(const TopUpLevel& newLevel, bool isLargest, std::function<void()> onLevelsChanged);

  private:
    void OnCreated() override;
    void OnTapped();

    TopUpLevel level;
    std::function<void()> onChanged;
    Element<Pic> chest{this, "chest"};
    Copies<Node> items{this, "item"};
    Element<ProgressBar> progressSlider{this, "progressSlider"};
    Element<Text> leftText{this, "leftText"};
    Element<Text> progressText{this, "progressText"};
    Element<Button> button{this, "button"};
};

// Shows the goals that reward money spent in the shop.
class TopUpLiveopsWindow : public DefaultAnimatedWindow {
  public:
    TopUpLiveopsWindow() : DefaultAnimatedWindow("TopUpLiveOps") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void ShowLevels();
    void ShowPage(int page);
    void ShowBubble();
    void HideBubble();

    std::vector<TopUpLevel> levels;
    int reportedPage = -1;
    Element<Scroll> roller{this, "rewardPopupsParent"};
    Copies<TopUpLiveopsReward> cards{this, "level"};
    Element<Node> visualPointsParent{this, "visualPointsParent"};
    Copies<VisualPoint> points{this, "visualPoint"};
    Element<Node> tooltip{this, "tooltip"};
    Element<Button> tooltipButton{this, "tooltipButton"};
    Element<Button> hideTooltipButton{this, "hideTooltipButton"};
};

}  // namespace Quenvel
