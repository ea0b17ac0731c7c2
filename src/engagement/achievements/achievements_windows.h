#pragma once

#include "engagement/achievements/achievement_service.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// An achievement as a stamp in the album.
class AchievementView : public Panel {
  public:
    void SetupView(const Achievement& achievement);
    static std::string TitleOf(const Achievement& achievement, int goal);

  private:
    void OnCreated() override;
    Achievement data;
    Element<Text> title{this, "title"};
    Element<Node> ribbon{this, "ribbon"};
    Element<Node> hearts{this, "hearts"};  // shown while a reward can be collected
};

class AchievementsWindow : public DefaultWindow {
  public:
    AchievementsWindow() : DefaultWindow("Achievement") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnBackKey() override { Close(); }
    void SetupAchievements();
    Copies<AchievementView> views{this, "achievementView"};
};

// One achievement with its goals and their rewards.
class AchievementDetailsWindow : public DefaultAnimatedWindow,
                                 public IParametrizedWindow<Achievement>,
                                 public IOverlayWindow {
  public:
    AchievementDetailsWindow() : DefaultAnimatedWindow("achievement") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void CreateRewards();
    void SetupButton();

    Element<AchievementView> achievementView{this, "achievementView"};
    Element<ProgressBar> progressBar{this, "progressBar"};
    Element<Text> progressText{this, "progressText"};
    Element<Button> claimButton{this, "claimButton"};
    Copies<Node> rewards{this, "achievementRewardItem"};
};

}  // namespace Quenvel
