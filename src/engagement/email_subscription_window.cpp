#include "engagement/email_subscription_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/offers.h"
#include "core/network/connectivity_service.h"
#include "economy/rewards/reward_kinds.h"
#include "engagement/email_subscription.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "ui/widgets/destination_note.h"
#include "ui/windows/loading_overlay.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr std::string_view questionId = "email_request";
constexpr std::string_view question = "Letters from the library";  // analytics get texts in English

// Analytics must not get the address itself.
void ReportSubscription(const std::string& place) {
    AnalyticsSender::SetUserProperty(properties::EmailSubscription());
    AnalyticsSender::SendEvent(events::QuestionAnswered(
        {.id = questionId, .answer = "given", .place = place, .question = question, .extra = "given"}));
}
}  // namespace

void EmailSubscriptionWindow::OnCreated() {
    const auto [diamonds, isGiven] = EmailSubscription::Data();
    reward->SetActive(isGiven);
    thanksAndReward->SetActive(isGiven);
    thanksOnly->SetActive(!isGiven);
    getButtonText->SetText("x" + AmountText(diamonds));
    rewardText->SetText(Localization::Translate("TXT_EMAIL_SUB_THANKS_REWARD", {AmountText(diamonds)}));
    ShowDestinationNote(Root(), EmailSubscription::StaysOnDevice());
    getButton->SetEnabled(false);
    inputField->Changed.Connect(this, [this](const std::string&) { UpdateStatus(); });
    getButton->Tapped.Connect(this, &EmailSubscriptionWindow::OnConfirmClicked);
    okButton->Tapped.Connect(this, [this] { Close(); });
}

void EmailSubscriptionWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::QuestionShown(questionId, question, "open", GetWindowPath()));
    AnalyticsSender::SendEvent(events::OfferShown2({.screenId = analyticName, .type = questionId}));
}

void EmailSubscriptionWindow::UpdateStatus() {
    const std::string_view address = Trim(inputField->GetText());
    const bool isValid = EmailSubscription::IsValidEmail(address);
    const bool wasRefused = !isValid && EmailSubscription::LooksLikeEmail(address);
    error->SetActive(!isValid && !wasRefused);
    refused->SetActive(wasRefused);
    getButton->SetEnabled(isValid);
}

void EmailSubscriptionWindow::OnConfirmClicked() {
    if (ConnectivityService::HasInternet())
        Spawn(Submit(this, std::string(Trim(inputField->GetText()))));
    else
        ConnectivityService::ShowNetworkErrorWindow({});
}

// Continues after the window is closed, so that an accepted address always counts.
Task<> EmailSubscriptionWindow::Submit(Ref<EmailSubscriptionWindow> window, std::string address) {
    const std::string place = window->GetWindowPath();
    LoadingOverlay::Show();
    const bool isAccepted = co_await ConnectivityService::SubscribeEmail(address);
    LoadingOverlay::Hide();
    if (isAccepted) {
        ReportSubscription(place);
        EmailSubscription::Accept(address);
    }
    const bool isOver = isAccepted || EmailSubscription::Refuse(address);
    if (!window) co_return;
    window->isOver = isOver;
    if (isAccepted)
        window->ShowThanks();
    else if (isOver)
        window->Close();
    else
        window->refused->SetActive(true);
}

// Shows the reward, which has already been given.
void EmailSubscriptionWindow::Close() {
    if (std::exchange(isOver, false)) {
        Outcome outcome = EmailSubscription::RewardToShow();
        outcome.done = std::exchange(onClosed, {});
        RewardService::Get().ShowOutcome(std::move(outcome));
    }
    DefaultAnimatedWindow::Close();
}

void EmailSubscriptionWindow::ShowThanks() {
    defaultPanel->SetActive(false);
    thankYouPanel->SetActive(true);
}

bool EmailSubShowChecker::Check() {
    constexpr int secondCheck = 2;
    const UserData& player = UserData::Get();
    return ++checksAmount == secondCheck && EmailSubscription::CanBeShown() &&
           *player.retentionData.sessionCount != *player.offerData.emailSubscriptionWindowLastTriggeredOnSession;
}

void EmailSubShowChecker::Show(std::function<void()> callbackOnClose) {
    UserData& player = UserData::Get();
    player.offerData.emailSubscriptionWindowLastTriggeredOnSession.Set(player.retentionData.sessionCount);
    WindowsManager::OpenWindow<EmailSubscriptionWindow>(AnalyticsContext::Get().currentPlace,
                                                        std::move(callbackOnClose));
}

}  // namespace Quenvel
