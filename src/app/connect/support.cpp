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
    Game::The<SettingsPages>().getHelp = ContactForm::OpenGetHelp;
    Game::The<SettingsPages>().deleteAccount = ContactForm::OpenDeleteAccount;
    Game::The<NewRatePanel::Feedback>().send = [](const std::string& text) { BugReport().SendFeedback(text); };
    Game::The<StartupHooks>().beforeFirstScreen.push_back([]() -> Task<> {
        Spawn(BugReport::SendStoredFeedback());
        co_return;
    });
    PopUpRegistry& popUps = Game::The<PopUpRegistry>();
    popUps.Add<RateUsChecker>();
    popUps.Add<RateUsWindowInBookChecker>();
    popUps.Add<SurveyWindowInBookChecker>();
    Game::The<TesterRows>().Add({"OPEN WINDOW", 11, "OpenRateUsWindow", [] {
                                     WindowsManager::OpenWindow<RateUsWindow>(
                                         {.ShowNextWindow = true, .ShowNativePopup = true},
                                         Game::The<AnalyticsContext>().currentPlace);
                                 }});
}

}  // namespace Quenvel
