#pragma once

#include "engine/loop/task.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Stands where a wall of surveys would: one question, which nobody reads the answer to.
class SurveyWallWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    // For `SurveyWall::ask`.
    static Task<bool> Ask();

  private:
    void OnCreated() override;

    Answer<bool> answered;
    Copies<Button> answers{this, "answer"};
};

// Leads to the surveys from the shop, while there are any.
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
