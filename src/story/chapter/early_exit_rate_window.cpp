#include "story/chapter/early_exit_rate_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "core/time/game_time_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr std::string_view questionId = "go_home_from_first_chapter";
constexpr std::string_view question = "Leaving us so soon?";  // analytics texts are always in English
}  // namespace

bool EarlyExitRateWindow::IsDue() {
    return RemoteConfigProvider::IsEnabled(keys::EnableEarlyExitFeedbackWindow) &&
           !UserData::Get().commonData.earlyExitWindowShown;
}

void EarlyExitRateWindow::OnCreated() {
    ratePanel->Rated.Connect(this, [this] { submitButton->SetEnabled(true); });
    submitButton->Tapped.Connect(this, &EarlyExitRateWindow::Submit);
}

void EarlyExitRateWindow::OnStarted() {
    UserData::Get().commonData.earlyExitWindowShown.Set(true);             // "not now" is an answer, too
    LocalSettings::rateUsDateShow.Set(GameTimeService::Now().Midnight());  // the menu doesn't ask again today
    AnalyticsSender::SendEvent(events::QuestionShown(questionId, question, "open", GetWindowPath()));
}

void EarlyExitRateWindow::Submit() {
    AnalyticsSender::SendEvent(events::QuestionAnswered({.id = questionId,
                                                         .answer = ratePanel->FeedbackLength(),
                                                         .place = GetWindowPath(),
                                                         .question = question,
                                                         .score = std::to_string(ratePanel->Rating())}));
    ratePanel->SendFeedback();
    Close();
}

}  // namespace Quenvel
