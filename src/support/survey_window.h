#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/windows_manager.h"

// Invites players to an online survey. Each version of the survey is offered once.
namespace Quenvel {

struct SurveyInvitation {
    std::string address;  // with the IDs of the player and the book
    std::string version;
    bool isUnsubscribe = false;
};

class SurveyWindow : public DefaultAnimatedWindow, public IParametrizedWindow<SurveyInvitation>, public IOverlayWindow {
  public:
    SurveyWindow() : DefaultAnimatedWindow("SurveyWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFillPressed();

    Element<Text> text{this, "text"};
    Element<Button> fillButton{this, "fillButton"};
    Element<Button> laterButton{this, "laterButton"};
};

class SurveyWindowInBookChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
