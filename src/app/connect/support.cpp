#include "analytics/analytics_context.h"
#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "core/tester_rows.h"
#include "support/contact_form.h"
#include "support/rate_us_window.h"
#include "support/report_bug_window.h"
#include "support/survey_window.h"
#include "ui/rating/new_rate_panel.h"
#include "ui/settings/settings_window.h"

namespace Quenvel {

void ConnectSupport() {
    RegisterReportAttributes();
    SettingsPages::Get().getHelp = ContactForm::OpenGetHelp;
    SettingsPages::Get().deleteAccount = ContactForm::OpenDeleteAccount;
    NewRatePanel::Feedback::Get().send = [](const std::string& text) { BugReport().SendFeedback(text); };
    StartupHooks::Get().beforeFirstScreen.push_back([]() -> Task<> {
        Spawn(BugReport::SendStoredFeedback());
        co_return;
    });
    PopUpRegistry& popUps = PopUpRegistry::Get();
    popUps.Add<RateUsChecker>();
    popUps.Add<RateUsWindowInBookChecker>();
    popUps.Add<SurveyWindowInBookChecker>();
    TesterRows::Get().Add({"OPEN WINDOW", 11, "OpenRateUsWindow", [] {
                               WindowsManager::OpenWindow<RateUsWindow>(
                                   {.ShowNextWindow = true, .ShowNativePopup = true},
                                   AnalyticsContext::Get().currentPlace);
                           }});
}

}  // namespace Quenvel
