#pragma once

#include <functional>
#include <vector>

#include "engagement/challenges/challenges_service.h"
#include "engine/view/panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// A row with a challenge: the task, the progress and the reward.
class NewChallengeView : public Panel {
  public:
    using Collect = std::function<void(ChallengeRef ref, const Node& from)>;
    void Setup(ChallengeRef newRef, Collect onCollect);
    void Refresh();

  private:
    void OnCreated() override;
    void ShowProgress(const NewChallenge& challenge);
    void ShowActionButtons(const NewChallenge& challenge);
    void WatchAd();

    Element<Pic> challengeImg{this, "challengeImg"};
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Element<ProgressBar> progressBar{this, "progressBar"};
    Element<Text> progressLabel{this, "progressLabel"};
    Element<Node> prize{this, "prize"};
    Element<Button> collectBut{this, "collectBut"};
    Element<Node> stars{this, "stars"};
    Element<Button> adButton{this, "adButton"};
    Element<Button> button{this, "button"};

    ChallengeRef ref;
    Collect collect;
};

// A chest that opens when enough other challenges are done.
class MilestoneChallenge : public Panel {
  public:
    void Setup(ChallengeRef newRef, NewChallengeView::Collect onCollect);

  private:
    void OnCreated() override;
    Element<Node> amountLabel{this, "amountLabel"};
    Element<Node> buttonImage{this, "buttonImage"};
    ChallengeRef ref;
    NewChallengeView::Collect collect;
};

// A category with its remaining time, chests and rows. A cover hides challenges for members from other players.
class ChallengesV2CategoryView : public Panel {
  public:
    void Init(ChallengesCategory newCategory, NewChallengeView::Collect onCollect);
    void BuildRows();
    void RefreshRows();

  private:
    void OnCreated() override;
    std::vector<std::size_t> FindChests();
    void ShowMilestones();
    void ShowTimer();
    void ShowCover();

    Element<Node> timer{this, "timer"};
    Element<TimerText> timerText{this, "timerText"};
    Element<Node> milestones{this, "milestones", Optional};
    Element<Button> subscribeButton{this, "subscribeButton", Optional};
    Copies<NewChallengeView> rows{this, "challengeView"};

    ChallengesCategory category = ChallengesCategory::Daily;
    NewChallengeView::Collect collect;
};

}  // namespace Quenvel
