#pragma once

#include "engine/loop/task.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A placeholder for the survey service: asks one question and discards the answer.
class SurveyWallWindow : public DefaultAnimatedWindow, public IOverlayWindow, public IOutsideWindow {
  public:
    // Shows the placeholder. Assigned to `SurveyWall::ask`.
    static Task<bool> Ask();

  private:
    void OnCreated() override;

    Promise<bool> answered;
    Copies<Button> answers{this, "answer"};
};

// The shop's button for the surveys. It disappears when there are none left.
class OfferwallButtonController : public Panel {
  public:
    static bool IsOffered();

  private:
    void OnCreated() override;

    Element<Button> offerwallButton{this, "offerwallButton"};
    Element<Text> title{this, "title"};
    Element<Text> note{this, "note"};
};

}  // namespace Quenvel
