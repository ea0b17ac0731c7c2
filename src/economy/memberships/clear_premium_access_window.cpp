#include "economy/memberships/clear_premium_access_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "analytics/events/settings.h"
#include "core/config/remote_config_provider.h"
#include "ui/localization/localization.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

const std::function<void()>& PlanReminder() { return TrialReminder::Get().plan; }

int DaysOf(const IntroductoryPrice& introduction) {
    constexpr int days[] = {1, 7, 30, 365};
    return introduction.units * days[static_cast<int>(introduction.unit)];
}
std::string InDays(int days) {
    return Localization::Translate(days == 1 ? "TXT_TOMORROW" : "TXT_IN_DAYS", {std::to_string(days)});
}

}  // namespace

void ClearPremiumAccessWindow::HandleParameters() {
    maybeLaterButton->Tapped.Connect(this, [this] { Close(); });
    remindMeButton->Tapped.Connect(this, &ClearPremiumAccessWindow::RemindMe);
    std::string key = parameters.offeringKey;
    if (key.empty() && RemoteConfigProvider::IsEnabled(keys::EnableOnboardingClearTrial))
        key = RemoteConfigProvider::GetOrDefault<std::string>(keys::OnboardingClearTrialData);
    Offer({.type = "premium_access_screen"}, {{key, PremiumAccessOrder()}});
}

void ClearPremiumAccessWindow::OnChosen(const SubscriptionPackageInfo& info) {
    AnalyticsSender::SendEvent(events::SubscriptionScreenShown(parameters.place, analyticName));
    trialDays->SetActive(info.isFreeTrial);
    benefits->SetActive(!info.isFreeTrial);
    if (!info.isFreeTrial) return;
    const int days = DaysOf(*info.package.introduction);
    canRemind = PlanReminder() && days > 1;
    reminderDay->SetActive(canRemind);
    reminderDayText->SetText(InDays(days - 1));
    payDayText->SetText(InDays(days));
    payDayPrice->SetText(
        Localization::Translate("TXT_THEN_IT_COSTS", {SubscriptionExtension::GetThenPrice(info.package)}));
}

void ClearPremiumAccessWindow::OnBought() {
    if (!canRemind) return Close();
    firstLayout->SetActive(false);
    secondLayout->SetActive(true);
}

void ClearPremiumAccessWindow::RemindMe() {
    remindMeClicked = true;
    PlanReminder()();
    Close();
}

void ClearPremiumAccessWindow::OnClosing() {
    UserData::Get().premiumData.premiumSubscriptionShownTimes.Add(1);
    if (secondLayout->IsActive())
        AnalyticsSender::SendEvent(events::SettingChangedShort(
            "trial_end_notification", remindMeClicked ? "accepted" : "dismiss", GetWindowPath()));
}

}  // namespace Quenvel
