#pragma once

#include "engine/view/text_field.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Takes an address for letters from the library, and thanks for it.
class EmailSubscriptionWindow : public DefaultAnimatedWindow {
  public:
    EmailSubscriptionWindow() : DefaultAnimatedWindow("EmailRequestWithDiamonds") {}
    void Close() override;

  private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateStatus();
    void OnConfirmClicked();
    static Task<> Submit(Ref<EmailSubscriptionWindow> window, std::string address);
    void ShowThanks();

    bool isOver = false;  // the offer, in this window
    Element<Node> defaultPanel{this, "defaultPanel"};
    Element<Node> thankYouPanel{this, "thankYouPanel"};
    Element<Node> thanksOnly{this, "thanksOnly"};
    Element<Node> thanksAndReward{this, "thanksAndReward"};
    Element<Text> rewardText{this, "rewardText"};
    Element<TextField> inputField{this, "inputField"};
    Element<Node> error{this, "error"};      // it has not the form of an address
    Element<Node> refused{this, "refused"};  // it could not be signed up
    Element<Button> getButton{this, "getButton"};
    Element<Node> reward{this, "reward"};
    Element<Text> getButtonText{this, "getButtonText"};
    Element<Button> okButton{this, "okButton"};
};

// In the menu: at the second look of a visit, once in each session.
class EmailSubShowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
    int checksAmount = 0;
};

}  // namespace Quenvel
