#include "platform/survey_wall.h"

#include "engine/loop/frame_loop.h"
#include "engine/text/json.h"

namespace Quenvel {

namespace {

// One question for each day.
std::string Today() { return FrameLoop::Get().Now().Midnight().ToText(); }

}  // namespace

void SurveyWall::Configure(const std::string& /*token*/, const std::string& userId) {
    lastAnswer = CloudTree::Get().Root().Child("surveyWall").Child(userId);
    lastAnswer.OnValue(this, [this](const json::value* value) {
        answeredAt = value && value->is_string() ? std::string(value->as_string()) : "";
        if (!std::exchange(isConfigured, true)) Initialized.Raise();
    });
}

bool SurveyWall::CanShow() const { return isConfigured && answeredAt != Today(); }

void SurveyWall::Show() {
    if (CanShow()) questions.Run(Ask());
}

Task<> SurveyWall::Ask() {
    constexpr int paid = 10;  // diamonds
    Opened.Raise();
    bool isAnswered = true;
    if (ask) {
        Task<bool> question = ask();
        isAnswered = co_await question;
    }
    if (isAnswered && CanShow()) {
        answeredAt = Today();
        lastAnswer.Write(json::value(answeredAt));
        RewardsReceived.Raise({paid});
    }
    Closed.Raise();
}

}  // namespace Quenvel
