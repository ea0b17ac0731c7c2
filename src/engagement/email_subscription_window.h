#pragma once

#include "engine/view/text_field.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for an e-mail address for the newsletter and thanks the player for it.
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

    bool isOver = false;  // the offer has ended while this window was open
    Element<Node> defaultPanel{this, "defaultPanel"};
    Element<Node> thankYouPanel{this, "thankYouPanel"};
    Element<Node> thanksOnly{this, "thanksOnly"};
    Element<Node> thanksAndReward{this, "thanksAndReward"};
    Element<Text> rewardText{this, "rewardText"};
    Element<TextField> inputField{this, "inputField"};
    Element<Node> error{this, "error"};      // the text isn't a valid address
    Element<Node> refused{this, "refused"};  // the server has refused the address
    Element<Button> getButton{this, "getButton"};
    Element<Node> reward{this, "reward"};
    Element<Text> getButtonText{this, "getButtonText"};
    Element<Button> okButton{this, "okButton"};
};

// Shows the offer at the second check since the game started, once per session.
class EmailSubShowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
    int checksAmount = 0;
};

}  // namespace Quenvel
