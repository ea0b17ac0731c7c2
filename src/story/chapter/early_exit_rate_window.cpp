#include "story/chapter/early_exit_rate_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr std::string_view questionId = "go_home_from_first_chapter";
constexpr std::string_view question = "Leaving us so soon?";  // reports are in English
}  // namespace

bool EarlyExitRateWindow::IsDue(int chapter) {
    return chapter == 0 && RemoteConfigProvider::IsEnabled(keys::EnableEarlyExitFeedbackWindow) &&
           !UserData::Get().commonData.earlyExitWindowShown;
}

void EarlyExitRateWindow::OnCreated() {
    for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->Tapped.Connect(this, [this, i] { Rate(i + 1); });
    submit->Tapped.Connect(this, &EarlyExitRateWindow::Submit);
    submit->SetEnabled(false);
}

void EarlyExitRateWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::QuestionShown(questionId, question, "open", GetWindowPath()));
}

void EarlyExitRateWindow::Rate(std::size_t newRating) {
    rating = newRating;
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i]->SetPicture(i < rating ? "interface/star_full" : "interface/star_empty");
    submit->SetEnabled(true);
}

void EarlyExitRateWindow::Submit() {
    submit->SetEnabled(false);
    UserData::Get().commonData.earlyExitWindowShown.Set(true);
    AnalyticsSender::SendEvent(events::QuestionAnswered({.id = questionId,
                                                         .answer = feedback->Written(),
                                                         .place = GetWindowPath(),
                                                         .question = question,
                                                         .score = std::to_string(rating)}));
    Close();
}

}  // namespace Quenvel
