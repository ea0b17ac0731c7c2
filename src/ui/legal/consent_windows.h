#pragma once

#include "engine/view/scroll.h"
#include "ui/legal/web_page_window.h"
#include "ui/windows/notice.h"

// What players agree to, and what they may refuse, before there are advertisements. Their answers stay with the player.
namespace Quenvel {

// The terms and the privacy notice, at the first start. The only way on is to agree, which costs nothing.
class AgreeToContinueWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    AgreeToContinueWindow() : DefaultAnimatedWindow("AgreeToContinue") {}

  private:
    Element<Button> continueButton{this, "continueButton"};
    Element<Node> californiaLine{this, "californiaLine"};

    void OnCreated() override;
    void OnContinueButtonClicked();
};

// Whether the player's data may be sold: where the law asks for it, before the first advertisement.
class WeValueYourPrivacyWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    WeValueYourPrivacyWindow() : DefaultAnimatedWindow("WeValueYourPrivacy") {}

  private:
    Element<Node> question{this, "question"};
    Element<Node> refused{this, "refused"};  // in place of the question, once the player has said no
    Element<Button> continueButton{this, "continueButton"};
    Element<Button> doNotSellMyDataButton{this, "doNotSellMyDataButton"};
    Element<Button> goOnButton{this, "goOnButton"};

    void OnCreated() override;
    void ShowAnswer();
    void OnContinueButtonClicked();
    void OnDoNotSellMyDataButtonClicked();
};

// What the sale of data means. Forbidding it works once the page has been read to its end.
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
