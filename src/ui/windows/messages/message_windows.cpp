#include "ui/windows/messages/message_windows.h"

#include <array>

#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "core/utils/random.h"
#include "engine/program/engine.h"
#include "ui/links.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {
void SetIfGiven(TextLocalizeComponent& label, const std::string& key) {
    if (!key.empty()) label.SetTextId(key);
}
void CallOnce(std::function<void()>& action) {
    if (const auto taken = std::exchange(action, {})) taken();
}
}  // namespace

void MessageWindow::OnCreated() {
    yesButton->Tapped.Connect(this, [this] { Choose(&MessageWindowParams::onConfirm); });
    noButton->Tapped.Connect(this, [this] { Choose(&MessageWindowParams::onClose); });
}

void MessageWindow::HandleParameters() {
    titleLabel->SetText(parameters.title);
    infoLabel->SetText(parameters.text);
    if (!parameters.confirmText.empty()) yesButton->SetText(parameters.confirmText);
    if (!parameters.closeText.empty()) noButton->SetText(parameters.closeText);
}

void MessageWindow::Choose(std::function<void()> MessageWindowParams::*action) {
    CallOnce(parameters.*action);
    Close();
}

void ErrorMessageWindow::OnCreated() { okayButton->Tapped.Connect(this, &ErrorMessageWindow::OnOkClicked); }

void ErrorMessageWindow::SetContent(const std::string& header, const std::string& message, std::function<void()> onOk) {
    SetIfGiven(*headerText, header);
    SetIfGiven(*messageText, message);
    okClicked = std::move(onOk);
}

void ErrorMessageWindow::SetContent(const std::string& header, const std::string& message, const std::string& okCaption,
                                    std::function<void()> onOk) {
    SetContent(header, message, std::move(onOk));
    SetIfGiven(*okButton, okCaption);
}

void ErrorMessageWindow::AddAlternativeButton(const std::string& caption, std::function<void()> onTaken) {
    otherButton->SetActive(true);
    otherButton->SetText(Localization::Translate(caption));
    otherButton->Tapped.Connect(this, [this, onTaken = std::move(onTaken)] {
        onClosed = onTaken;
        Close();
    });
}

void ErrorMessageWindow::OnOkClicked() {
    CallOnce(okClicked);
    Close();
}

void AgreeWithTimerWindow::OnCreated() {
    okayButton->SetEnabled(false);
    okayButton->Tapped.Connect(this, &AgreeWithTimerWindow::OnOkayClicked);
    cancelButton->Tapped.Connect(this, [this] { Close(); });
}

void AgreeWithTimerWindow::SetContent(const std::string& header, const std::string& message,
                                      std::function<void()> onAgreed) {
    SetIfGiven(*headerText, header);
    SetIfGiven(*messageText, message);
    agreed = std::move(onAgreed);
    Run(CountDown());
}

Task<> AgreeWithTimerWindow::CountDown() {
    const std::string caption = Localization::Translate("TXT_OK");
    for (int seconds = 5; seconds > 0; --seconds) {
        okayButton->SetText(Localization::Translate("TXT_OK_COUNTDOWN", {caption, std::to_string(seconds)}));
        co_await Seconds(1);
    }
    okayButton->SetText(caption);
    okayButton->SetEnabled(true);
}

void AgreeWithTimerWindow::OnOkayClicked() {
    CallOnce(agreed);
    Close();
}

namespace {
constexpr std::array retryDelays{2, 3, 5, 8, 12, 16};  // seconds
}

void NetworkErrorWindow::OnStarted() {
    closeButton->SetActive(!onClosed);  // can be closed only if no caller waits for it
    secondsLeft = retryDelays.front();
    isOnline = ConnectivityService::HasInternet();
    UpdateMessage();
    Run(Retry());
}

void NetworkErrorWindow::UpdateMessage() {
    Root().ShowState(isOnline ? "noAnswer" : "offline");
    headerText->SetText(Localization::Translate(isOnline ? "TXT_NO_ANSWER" : "TXT_OFFLINE"));
    messageText->SetText(
        Localization::Translate(isOnline ? "TXT_NO_ANSWER_RETRY" : "TXT_NETWORK_RETRY", {std::to_string(secondsLeft)}));
}

Task<> NetworkErrorWindow::Retry() {
    for (std::size_t tries = 0;;) {
        co_await Seconds(1);
        if (--secondsLeft < 0) {
            isOnline = ConnectivityService::HasInternet();
            if (isOnline) break;
            secondsLeft = retryDelays[std::min(tries++, retryDelays.size() - 1)];
            if (secondsLeft >= 6) secondsLeft += Random::Below(3) - 1;
        }
        UpdateMessage();
    }
    Close();
}

void UpdateApplicationWindow::OnCreated() {
    update->Tapped.Connect(this, [] {
        Links::Open(Config<GameConfig>().appUrlAndroid);
        Engine::Close();
    });
}

}  // namespace Quenvel
