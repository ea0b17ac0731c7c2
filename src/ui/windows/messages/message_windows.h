#pragma once

#include <string>

#include "ui/localization/text_localize_component.h"
#include "ui/windows/default_window.h"

// Windows that show a message or ask a single question.
namespace Quenvel {

struct MessageWindowParams {
    std::string title;
    std::string text;
    std::function<void()> onConfirm;
    std::function<void()> onClose;  // called for the other button and for the back key
    // Captions of the buttons, preferably the action itself, such as "Keep reading". Default: Yes and No.
    std::string confirmText;
    std::string closeText;
    bool isForemost = false;  // stays in front of windows that open later
};

// A question with two answers.
class MessageWindow : public DefaultAnimatedWindow,
                      public IParametrizedWindow<MessageWindowParams>,
                      public IOverlayWindow,
                      public IForemostWindow {
  public:
    void HandleParameters() override;
    bool StaysInFrontOf(DefaultWindow& /*opened*/) const override { return parameters.isForemost; }

  private:
    Element<Text> titleLabel{this, "titleLabel"};
    Element<Text> infoLabel{this, "infoLabel"};
    Element<Button> yesButton{this, "yesButton"};
    Element<Button> noButton{this, "noButton"};

    void OnCreated() override;
    void OnBackKey() override { noButton->Tap(); }
    void Choose(std::function<void()> MessageWindowParams::*action);
};

// Tells the player that something went wrong. The texts are given by key; an empty key keeps the text of the layout.
//     WindowsManager::OpenWindow<ErrorMessageWindow>(GetScreenPath()).SetContent("TXT_SORRY", "TXT_NOT_SAVED");
class ErrorMessageWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    void SetContent(const std::string& header, const std::string& message, std::function<void()> onOk = {});
    void SetContent(const std::string& header, const std::string& message, const std::string& okCaption,
                    std::function<void()> onOk);
    // Adds a second button. If the player taps it, `onTaken` is called instead of `onOk` and `onClosed`.
    void AddAlternativeButton(const std::string& caption, std::function<void()> onTaken);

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

// Asks before something that can't be undone. The player can agree only after five seconds.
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

// Shown while the network is down or the server doesn't respond. Checks the connection at growing intervals and closes
// once the network is available.
class NetworkErrorWindow : public DefaultAnimatedWindow, public IOverlayWindow {
    Element<Text> headerText{this, "headerText"};
    Element<Text> messageText{this, "messageText"};

    void OnStarted() override;
    void UpdateMessage();
    Task<> Retry();
    int secondsLeft = 0;
    bool isOnline = false;  // result of the last check
};

// A full-screen message of the story. A tap closes it.
class ImportantDialogWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    ImportantDialogWindow() : DefaultAnimatedWindow("ImportantDialog") {}
    void HandleParameters() override { importantText->SetText(parameters); }

  private:
    Element<Text> importantText{this, "importantText"};
};

// Tells the player that this version is too old and leads to the store.
class UpdateApplicationWindow : public DefaultAnimatedWindow {
  public:
    UpdateApplicationWindow() : DefaultAnimatedWindow("UpdateVersionWindow") {}

  private:
    Element<Button> update{this, "update"};
    void OnCreated() override;
};

}  // namespace Quenvel
