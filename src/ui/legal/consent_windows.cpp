#include "ui/legal/consent_windows.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/settings.h"
#include "analytics/screen_path.h"
#include "core/network/connectivity_service.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void AgreeToContinueWindow::OnCreated() {
    continueButton->Tapped.Connect(this, &AgreeToContinueWindow::OnContinueButtonClicked);
    californiaLine->SetActive(ConnectivityService::IsCaliforniaNoticeDue());
}

void AgreeToContinueWindow::OnContinueButtonClicked() {
    UserData::Get().commonData.policyAgreementAccepted.Set(true);
    Close();
}

void WeValueYourPrivacyWindow::OnCreated() {
    continueButton->Tapped.Connect(this, &WeValueYourPrivacyWindow::OnContinueButtonClicked);
    goOnButton->Tapped.Connect(this, &WeValueYourPrivacyWindow::OnContinueButtonClicked);
    doNotSellMyDataButton->Tapped.Connect(this, &WeValueYourPrivacyWindow::OnDoNotSellMyDataButtonClicked);
    ShowAnswer();
}

void WeValueYourPrivacyWindow::ShowAnswer() {
    const bool isRefused = UserData::Get().commonData.doNotSellMyDataAccepted;
    question->SetActive(!isRefused);
    refused->SetActive(isRefused);
}

void WeValueYourPrivacyWindow::OnContinueButtonClicked() {
    UserData::Get().commonData.doNotSellMyDataWindowShown.Set(true);
    Close();
}

void WeValueYourPrivacyWindow::OnDoNotSellMyDataButtonClicked() {
    WindowsManager::OpenWindow<DoNotSellMyDataWindow>(AnalyticsContext::Get().currentPlace, [self = Ref(this)] {
        if (self) self->ShowAnswer();
    });
}

void DoNotSellMyDataWindow::OnCreated() {
    document->Show("do_not_sell");
    acceptButton->SetEnabled(false);
    acceptButton->Tapped.Connect(this, &DoNotSellMyDataWindow::OnAcceptButtonClicked);
}

void DoNotSellMyDataWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown(analyticName, analyticName, GetScreenPathWithout({}), "settings"));
}

// The button becomes active at the end of the page. A page that fits the screen counts as read.
void DoNotSellMyDataWindow::OnUpdate(double) {
    constexpr float end = 0.95f;
    const bool isLaidOut = scrollRect->Place().h > 0;
    if (isLaidOut && !acceptButton->IsEnabled() && scrollRect->Offset() >= scrollRect->Limit() * end)
        acceptButton->SetEnabled(!UserData::Get().commonData.doNotSellMyDataAccepted);
}

void DoNotSellMyDataWindow::OnAcceptButtonClicked() {
    UserData::Get().commonData.doNotSellMyDataAccepted.Set(true);
    acceptButton->SetEnabled(false);
    popup->Show();
    AnalyticsSender::SendEvent(events::SettingChangedShort("DoNotSellMyData", "on", GetScreenPathWithout({})));
}

}  // namespace Quenvel
