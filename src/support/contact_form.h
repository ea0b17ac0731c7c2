#pragma once

#include "engine/view/text_field.h"
#include "support/letters.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The lines that go along with a letter, below a heading that folds them up, as the piece `SentAlong` draws them.
class SentLine;
class SentAlong : public Panel {
  public:
    void Show(const std::vector<std::pair<std::string, std::string>>& lines);

  private:
    Element<Button> showSent{this, "showSent"};
    Element<Node> sentLines{this, "sentLines"};
    Element<Node> fold{this, "fold"};
    Copies<SentLine> lines{this, "sentLine"};
    void OnCreated() override;
};

// What a form is for, where the forms differ.
struct ContactPurpose {
    std::string layout;
    std::string_view prefix;     // before the message, in the letter alone
    const char* draft;           // the device's key of a letter that is not sent yet
    void (*onSent)() = nullptr;  // what is to be remembered
};

// A letter from the settings, over which it lies: to ask, to complain, or to have the account deleted. What was typed
// stays, whatever happens, until it has been sent.
class ContactForm : public Panel {
  public:
    static void OpenGetHelp(Node& over);
    static void OpenDeleteAccount(Node& over);
    explicit ContactForm(const ContactPurpose& of) : purpose(of) {}

  private:
    void OnCreated() override;
    void Check();
    void Submit();
    static Task<> Post(Ref<ContactForm> form, const ContactPurpose& purpose, Letter letter);

    Element<Button> goBackButton{this, "goBackButton"};
    Element<Button> submitButton{this, "submitButton"};
    Element<TextField> emailInputField{this, "emailInputField"};
    Element<TextField> messageInputField{this, "messageInputField"};
    Element<Node> emailErrorText{this, "emailErrorText"};
    Element<Node> messageErrorText{this, "messageErrorText", Optional};
    Element<SentAlong> sentAlong{this, "sentAlong"};

    const ContactPurpose& purpose;
};

// What became of a letter. One that didn't get through can be sent again.
struct LetterOutcome {
    bool isSent = false;
    std::function<void()> sendAgain;
};
class RequestSubmittedPopup : public DefaultAnimatedWindow,
                              public IParametrizedWindow<LetterOutcome>,
                              public IOverlayWindow {
  public:
    void HandleParameters() override;

  private:
    Element<Node> sent{this, "sent"};
    Element<Node> notSent{this, "notSent"};
    Element<Button> okayButton{this, "okayButton"};
    Element<Button> sendAgainButton{this, "sendAgainButton"};
};

}  // namespace Quenvel
