#pragma once

#include "analytics/event.h"

// What the game tells and asks the player.
namespace Quenvel::events {

// The kind is the message's own name, or what it belongs to.
inline AnalyticsEvent MessageShown(std::string_view message, std::string_view window, std::string_view place,
                                   std::string_view kind) {
    return {"message_shown",
            Reach::Everyone,
            {IfSet("message", message),
             {"window", window, Reach::Product},
             IfSet("window", window, Reach::Cloud),
             ScreenPath(place, Reach::Product),
             ScreenPathIfSet(place, Reach::Cloud),
             IfSet("kind", kind)}};
}

inline AnalyticsEvent QuestionnaireAction(std::string_view questionnaire, std::string_view subject,
                                          std::string_view question, std::string_view answer, std::string_view place,
                                          std::string_view extra = {}) {
    return {"questionnaire_action",
            Reach::Everyone,
            {{"questionnaire", questionnaire},
             {"subject", subject},
             {"question", question},
             IfSet("answer", answer),
             IfSet("extra", extra),
             ScreenPath(place)}};
}

inline AnalyticsEvent QuestionShown(std::string_view id, std::string_view question, std::string_view kind,
                                    std::string_view place) {
    return {"question_shown", Reach::Everyone, {{"id", id}, {"question", question}, {"kind", kind}, ScreenPath(place)}};
}

struct Answered {
    std::string_view id;
    std::string_view answer;
    std::string_view place;
    std::string_view question;
    std::string_view score;
    std::string_view extra;
};
inline AnalyticsEvent QuestionAnswered(const Answered& given) {
    return {"question_answered",
            Reach::Everyone,
            {{"id", given.id},
             {"answer", given.answer},
             ScreenPath(given.place),
             IfSet("question", given.question),
             IfSet("score", given.score),
             IfSet("extra", given.extra)}};
}

}  // namespace Quenvel::events
