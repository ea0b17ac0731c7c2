#pragma once

#include "engagement/checkin/monthly_checkin.h"
#include "engine/view/bars.h"
#include "engine/view/scroll.h"
#include "engine/view/text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The month as a wall calendar, with a reward for each day and the goals.
class MonthlyCheckinWindow : public DefaultWindow {
  public:
    MonthlyCheckinWindow() : DefaultWindow("MonthlyCheckIn") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Refresh();
    void SetupItems();
    void SetupGoals();
    void SetupButtons();
    void SnapTo();
    void Claim(void (*claim)());

    Element<Text> durationText{this, "durationText"};
    Element<Text> currentDayText{this, "currentDayText"};
    Element<Text> goalsProgressText{this, "goalsProgressText"};
    Element<ProgressBar> progressBar{this, "progressBar"};
    Element<Scroll> scrollRect{this, "scrollRect"};
    Copies<Node> items{this, "item"};
    Copies<Node> goals{this, "goal"};
    Element<Button> claimButton{this, "claimButton"};
    Element<Node> recoverContainer{this, "recoverContainer"};
    Element<Button> recoverButton{this, "recoverButton"};
    Element<Button> freeRecoverButton{this, "freeRecoverButton"};
};

// A row in the library that opens the calendar.
class MonthlyCheckinCard : public Panel {
  private:
    void OnCreated() override;
    void UpdateText();
    Element<Button> button{this, "button"};
    Element<Text> label{this, "label"};
};

}  // namespace Quenvel
