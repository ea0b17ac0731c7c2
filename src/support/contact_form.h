#pragma once

#include "engine/view/text_field.h"
#include "support/support_requests.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// A collapsible list of the data that is sent along with a request. Drawn by the layout function `SentAlong`.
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

// The differences between the contact forms.
struct ContactPurpose {
    std::string layout;
    std::string_view prefix;     // added to the message when it is sent
    const char* draft;           // key of the device setting that keeps the unsent text
    void (*onSent)() = nullptr;  // called after the request has been sent
};

// A form on top of the settings for writing to the support team or asking for the account to be deleted. The player's
// text is kept until it has been sent.
class ContactForm : public Panel {
  public:
    static void OpenGetHelp(Node& over);
    static void OpenDeleteAccount(Node& over);
    explicit ContactForm(const ContactPurpose& formPurpose) : purpose(formPurpose) {}

  private:
    void OnCreated() override;
    bool HasAddress();
    bool HasMessage();
    void OnEdited();
    void Submit();
    static Task<> Post(Ref<ContactForm> form, const ContactPurpose& purpose, SupportRequest request);

    Element<Button> goBackButton{this, "goBackButton"};
    Element<Button> submitButton{this, "submitButton"};
    Element<TextField> emailInputField{this, "emailInputField"};
    Element<TextField> messageInputField{this, "messageInputField"};
    Element<Node> emailErrorText{this, "emailErrorText"};
    Element<Node> messageErrorText{this, "messageErrorText", Optional};
    Element<SentAlong> sentAlong{this, "sentAlong"};

    const ContactPurpose& purpose;
};

// The result of sending a support request. If it failed, the player can send it again.
struct SupportRequestOutcome {
    bool isSent = false;
    std::function<void()> sendAgain;
};
class RequestSubmittedPopup : public DefaultAnimatedWindow,
                              public IParametrizedWindow<SupportRequestOutcome>,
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
