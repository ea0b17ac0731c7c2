#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/windows_manager.h"

// Invites readers to a survey outside the game. Each version of it is offered once.
namespace Quenvel {

struct SurveyInvitation {
    std::string address;  // says who is asked, and about which book
    std::string page;     // without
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
