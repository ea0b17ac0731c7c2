#include "platform/survey_wall.h"

#include "engine/loop/frame_loop.h"
#include "engine/text/json.h"

namespace Quenvel {

namespace {

DateTime Today() { return FrameLoop::Get().Now().Midnight(); }

}  // namespace

void SurveyWall::Configure(const std::string& /*token*/, const std::string& userId) {
    lastAnswer = CloudTree::Get().Root().Child("surveyWall").Child(userId);
    lastAnswer.OnValue(this, [this](const json::value* value) {
        const auto day = value && value->is_string() ? DateTime::Parse(value->as_string()) : std::nullopt;
        answeredAt = day.value_or(DateTime());
        if (answeredAt > Today()) SaveAnswerDay();  // the clock was set back: the player waits at most a day
        if (!std::exchange(isConfigured, true)) Initialized.Raise();
    });
}

// There is one question a day.
bool SurveyWall::CanShow() const { return isConfigured && answeredAt < Today(); }

void SurveyWall::SaveAnswerDay() {
    answeredAt = Today();
    lastAnswer.Write(json::value(answeredAt.ToText()));
}

void SurveyWall::Show() {
    if (CanShow()) questions.Run(Ask());
}

Task<> SurveyWall::Ask() {
    constexpr int reward = 10;  // diamonds
    Opened.Raise();
    const bool isAnswered = !ask || co_await ask();
    if (isAnswered && CanShow()) {
        SaveAnswerDay();
        RewardsReceived.Raise({reward});
    }
    Closed.Raise();
}

}  // namespace Quenvel
