#include "app/connect/connect.h"
#include "core/tester_rows.h"
#include "support/contact_form.h"
#include "support/rate_us_window.h"
#include "support/report_bug_window.h"
#include "support/survey_window.h"
#include "ui/rating/new_rate_panel.h"
#include "ui/settings/settings_window.h"

namespace Quenvel {

namespace {
Task<> SendFeedbackAsReport(std::string text) {
    const BugReport report;
    co_await report.Send({{ReportBugProblemType::Other, std::move(text)}});
}
}  // namespace

void ConnectSupport() {
    RegisterReportAttributes();
    Game::The<SettingsPages>().getHelp = ContactForm::OpenGetHelp;
    Game::The<SettingsPages>().deleteAccount = ContactForm::OpenDeleteAccount;
    Game::The<NewRatePanel::Words>().send = [](std::string text) { Spawn(SendFeedbackAsReport(std::move(text))); };
    PopUpRegistry& popUps = Game::The<PopUpRegistry>();
    popUps.Add<RateUsChecker>();
    popUps.Add<RateUsWindowInBookChecker>();
    popUps.Add<SurveyWindowInBookChecker>();
    Game::The<TesterRows>().Add({"OPEN WINDOW", 11, "OpenRateUsWindow", [] {
                                     WindowsManager::OpenWindow<RateUsWindow>(
                                         {.ShowNextWindow = true, .ShowNativePopup = true}, "cheats");
                                 }});
}

}  // namespace Quenvel
