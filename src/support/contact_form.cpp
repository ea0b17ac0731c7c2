#include "support/contact_form.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "engine/motion/tween.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "ui/localization/text_localize_component.h"
#include "ui/widgets/destination_note.h"
#include "ui/windows/loading_overlay.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr std::size_t minMessageLength = 10;

const ContactPurpose getHelp{.layout = "get_help", .draft = "letter_help"};
const ContactPurpose deleteAccount{
    .layout = "delete_account", .prefix = "Please delete my account. ", .draft = "letter_deletion", .onSent = [] {
        LocalSettings::deleteAccountRequestSent.Set(true);
    }};
}  // namespace

BOOST_DESCRIBE_STRUCT(SupportRequest, (), (email, message))

void ContactForm::OpenGetHelp(Node& over) { Open<ContactForm>(over, getHelp.layout, getHelp); }
void ContactForm::OpenDeleteAccount(Node& over) { Open<ContactForm>(over, deleteAccount.layout, deleteAccount); }

void ContactForm::OnCreated() {
    const std::string draft = DeviceSettings::Get().GetText(purpose.draft);
    const auto stored = TryFromJson<SupportRequest>(draft, purpose.draft).value_or(SupportRequest());
    emailInputField->SetText(stored.email);
    messageInputField->SetText(stored.message);
    sentAlong->Show(SupportRequests::SentAlong());
    ShowDestinationNote(Root(), SupportRequests::StaysOnDevice());
    emailErrorText->SetActive(!stored.email.empty() && !HasAddress());
    messageErrorText->SetActive(!stored.message.empty() && !HasMessage());
    const bool isEmpty = stored.email.empty() && stored.message.empty();
    submitButton->SetEnabled(isEmpty || (HasAddress() && HasMessage()));  // in an empty form, it asks for the address
    emailInputField->Changed.Connect(this, [this](const std::string&) {
        emailErrorText->SetActive(!HasAddress());
        OnEdited();
    });
    messageInputField->Changed.Connect(this, [this](const std::string&) {
        messageErrorText->SetActive(!HasMessage());
        OnEdited();
    });
    submitButton->Tapped.Connect(this, &ContactForm::Submit);
    goBackButton->Tapped.Connect(this, [this] { Destroy(); });
}

bool ContactForm::HasAddress() { return SupportRequests::LooksLikeEmail(Trim(emailInputField->GetText())); }
bool ContactForm::HasMessage() { return CountCharacters(messageInputField->GetText()) >= minMessageLength; }

void ContactForm::OnEdited() {
    DeviceSettings::Get().Set(purpose.draft,
                              ToJson(SupportRequest{emailInputField->GetText(), messageInputField->GetText()}));
    submitButton->SetEnabled(HasAddress() && HasMessage());
}

void ContactForm::Submit() {
    emailErrorText->SetActive(!HasAddress());
    if (!HasAddress() || !HasMessage()) return;
    UserData::Get().rateData.SetGaveRate(true);  // players who have written aren't asked for a rating
    Spawn(Post(this, purpose, {std::string(Trim(emailInputField->GetText())), messageInputField->GetText()}));
}

// Continues even if the form is closed, so that a delivered request is always recorded. If the player has changed the
// text in the meantime, the form and the new text are kept.
Task<> ContactForm::Post(Ref<ContactForm> form, const ContactPurpose& purpose, SupportRequest request) {
    const std::size_t length = CountCharacters(request.message);
    request.message.insert(0, purpose.prefix);
    const std::string draft = DeviceSettings::Get().GetText(purpose.draft);
    LoadingOverlay::Show();
    const bool isSent = co_await SupportRequests::Send(std::move(request));
    LoadingOverlay::Hide();
    const bool isDraftUnchanged = DeviceSettings::Get().GetText(purpose.draft) == draft;
    if (isSent) {
        if (isDraftUnchanged) DeviceSettings::Get().Remove(purpose.draft);
        if (purpose.onSent) purpose.onSent();
        AnalyticsSender::SendEvent(events::FeedbackFormClosed2(length));
    }
    if (!form) co_return;
    const auto sendAgain = [form] {
        if (form) form->Submit();
    };
    WindowsManager::OpenWindow<RequestSubmittedPopup>({isSent, sendAgain}, WindowsManager::GetTopWindowPath());
    if (isSent && isDraftUnchanged) form->Destroy();
}

void RequestSubmittedPopup::HandleParameters() {
    sent->SetActive(parameters.isSent);
    notSent->SetActive(!parameters.isSent);
    ShowDestinationNote(Root(), SupportRequests::StaysOnDevice());
    okayButton->Tapped.Connect(this, [this] { Close(); });
    sendAgainButton->Tapped.Connect(this, [this] {
        onClosed = parameters.sendAgain;
        Close();
    });
}

// --- The data sent along ---------------------------------------------------------------------------------------------

class SentLine : public Panel {
  public:
    void Show(const std::string& key, const std::string& text) {
        label->SetTextId(key);
        value->SetText(EscapeMarkup(text));
    }

  private:
    Element<TextLocalizeComponent> label{this, "label"};
    Element<Text> value{this, "value"};
};

void SentAlong::OnCreated() {
    showSent->Tapped.Connect(this, [this] {
        sentLines->SetActive(!sentLines->IsActive());
        Animate(*fold, {Property::Turn, {}, sentLines->IsActive() ? 90.f : 0.f});
    });
}

void SentAlong::Show(const std::vector<std::pair<std::string, std::string>>& sent) {
    lines.Show(sent, [](SentLine& line, const auto& pair) { line.Show(pair.first, pair.second); });
}

}  // namespace Quenvel
