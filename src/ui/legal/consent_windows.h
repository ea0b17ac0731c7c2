#pragma once

#include "engine/view/scroll.h"
#include "ui/legal/web_page_window.h"
#include "ui/windows/notice.h"

// Windows that ask for the player's consent. The answers are stored with the player's data.
namespace Quenvel {

// Shows the terms of use and the privacy policy at the first start. The player has to agree to continue.
class AgreeToContinueWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    AgreeToContinueWindow() : DefaultAnimatedWindow("AgreeToContinue") {}

  private:
    Element<Button> continueButton{this, "continueButton"};
    Element<Node> californiaLine{this, "californiaLine"};

    void OnCreated() override;
    void OnContinueButtonClicked();
};

// Asks whether the player's data may be sold. Shown where the law requires it, before the first ad.
class WeValueYourPrivacyWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    WeValueYourPrivacyWindow() : DefaultAnimatedWindow("WeValueYourPrivacy") {}

  private:
    Element<Node> question{this, "question"};
    Element<Node> refused{this, "refused"};  // replaces the question once the player has refused
    Element<Button> continueButton{this, "continueButton"};
    Element<Button> doNotSellMyDataButton{this, "doNotSellMyDataButton"};
    Element<Button> goOnButton{this, "goOnButton"};

    void OnCreated() override;
    void ShowAnswer();
    void OnContinueButtonClicked();
    void OnDoNotSellMyDataButtonClicked();
};

// Explains the sale of data. The button that forbids it becomes active at the end of the page.
class DoNotSellMyDataWindow : public DefaultAnimatedWindow {
  public:
    DoNotSellMyDataWindow() : DefaultAnimatedWindow("DoNotSellMyData") {}

  private:
    Element<WebPageView> document{this, "document"};
    Element<Scroll> scrollRect{this, "scrollRect"};
    Element<Button> acceptButton{this, "acceptButton"};
    Element<Notice> popup{this, "popup"};

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate(double seconds) override;
    void OnAcceptButtonClicked();
};

}  // namespace Quenvel
