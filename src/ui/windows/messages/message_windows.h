#pragma once

#include <string>

#include "ui/localization/text_localize_component.h"
#include "ui/windows/default_window.h"
#include "ui/windows/foremost_window.h"

// The windows that tell the player something or ask one question.
namespace Quenvel {

struct MessageWindowParams {
    std::string title;
    std::string text;
    std::function<void()> onConfirm;
    std::function<void()> onClose;  // the other button; the back key does the same
    // What the buttons say; best the action itself, "Keep reading". Without: Yes and No.
    std::string confirmText;
    std::string closeText;
    bool comesFirst = false;  // what opens by itself meanwhile waits behind it
};

// A question with two answers.
class MessageWindow : public DefaultAnimatedWindow,
                      public IParametrizedWindow<MessageWindowParams>,
                      public IOverlayWindow,
                      public IForemostWindow {
  public:
    void HandleParameters() override;
    bool StaysInFrontOf(DefaultWindow& /*opened*/) const override { return parameters.comesFirst; }

  private:
    Element<Text> titleLabel{this, "titleLabel"};
    Element<Text> infoLabel{this, "infoLabel"};
    Element<Button> yesButton{this, "yesButton"};
    Element<Button> noButton{this, "noButton"};

    void OnCreated() override;
    void OnBackKey() override { noButton->Tap(); }
    void Choose(std::function<void()> MessageWindowParams::*action);
};

// Something went wrong. The texts are keys; an empty one leaves what the layout says.
//     WindowsManager::OpenWindow<ErrorMessageWindow>(GetScreenPath()).SetContent("TXT_SORRY", "TXT_NOT_SAVED");
class ErrorMessageWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    void SetContent(const std::string& header, const std::string& message, std::function<void()> onOk = {});
    void SetContent(const std::string& header, const std::string& message, const std::string& okCaption,
                    std::function<void()> onOk);
    // In place of the OK and of what follows it.
    void OfferOtherWay(const std::string& caption, std::function<void()> onTaken);

  private:
    Element<TextLocalizeComponent> headerText{this, "headerText"};
    Element<TextLocalizeComponent> messageText{this, "messageText"};
    Element<TextLocalizeComponent> okButton{this, "okayButton"};
    Element<Button> okayButton{this, "okayButton"};
    Element<Button> otherButton{this, "otherButton"};

    void OnCreated() override;
    void OnBackKey() override { okayButton->Tap(); }
    void OnOkClicked();
    std::function<void()> okClicked;
};

// Asks before something that can't be undone: agreeing takes five seconds of thought.
class AgreeWithTimerWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    AgreeWithTimerWindow() : DefaultAnimatedWindow("ErrorMessageWindow") {}
    void SetContent(const std::string& header, const std::string& message, std::function<void()> onAgreed);

  private:
    Element<TextLocalizeComponent> headerText{this, "headerText"};
    Element<TextLocalizeComponent> messageText{this, "messageText"};
    Element<Button> okayButton{this, "okayButton"};
    Element<Button> cancelButton{this, "cancelButton"};

    void OnCreated() override;
    void OnBackKey() override { cancelButton->Tap(); }
    void OnOkayClicked();
    Task<> CountDown();
    std::function<void()> agreed;
};

// Waits for the network or a silent server, tries again by itself, and closes when there is a network.
class NetworkErrorWindow : public DefaultAnimatedWindow, public IOverlayWindow {
    Element<Text> headerText{this, "headerText"};
    Element<Text> messageText{this, "messageText"};

    void OnStarted() override;
    void UpdateMessage();
    Task<> Retry();
    int secondsLeft = 0;
    bool isOnline = false;  // as the last try has found it
};

// A notice of the story, over the whole screen. A touch goes on.
class ImportantDialogWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    ImportantDialogWindow() : DefaultAnimatedWindow("ImportantDialog") {}
    void HandleParameters() override { importantText->SetText(parameters); }

  private:
    Element<Text> importantText{this, "importantText"};
};

// This version is too old: the store has the next one.
class UpdateApplicationWindow : public DefaultAnimatedWindow {
  public:
    UpdateApplicationWindow() : DefaultAnimatedWindow("UpdateVersionWindow") {}

  private:
    Element<Button> update{this, "update"};
    void OnCreated() override;
};

}  // namespace Quenvel
