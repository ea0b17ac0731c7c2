#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Messages and questions to the player, and the player's answers.
namespace Quenvel::events {

// `kind` is the message's own name, or that of the feature to which it belongs.
inline AnalyticsEvent MessageShown(std::string_view message, std::string_view window, std::string_view place,
                                   std::string_view kind) {
    return {"message_shown",
            Reach::Everyone,
            {{"window", window, Reach::Product},
             IfSet("window", window, Reach::Cloud),
             IfSet("message", message),
             IfSet("kind", kind),
             ScreenPath(place, Reach::Product),
             ScreenPathIfSet(place, Reach::Cloud)}};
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
    return {"question_shown",
            Reach::Everyone,
            {IfSet("id", id), IfSet("question", question), IfSet("kind", kind), ScreenPathIfSet(place)}};
}

// The player has sent a support request from the settings. Its text and the e-mail address are private and not
// reported.
inline AnalyticsEvent FeedbackFormClosed2(std::size_t messageLength) {
    return {"feedback_form_closed_2", Reach::Cloud, {{"email", "given"}, {"message", std::to_string(messageLength)}}};
}

// One problem of a bug report. Only the length of the player's own text is sent.
inline AnalyticsEvent BugReport2(std::string_view problem, std::string_view length, std::string_view place) {
    return {"bug_report_2",
            Reach::Everyone,
            {{"issue_type", problem}, IfSet("issue_value", length), ScreenPathIfSet(place)}};
}

// A rating with stars. Only the length of the feedback is sent.
struct Rating {
    int stars = 0;
    std::string_view reason, feedback, campaign;
    std::string_view bookId;
};
inline AnalyticsEvent RateUs2(const Rating& rating) {
    return {"rate_us_2",
            Reach::Cloud,
            {{"rating", rating.stars},
             IfSet("reason", rating.reason),
             IfSet("feedback", rating.feedback),
             IfSet("campaign", rating.campaign),
             {"book_id", rating.bookId}}};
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
            {IfSet("id", given.id), IfSet("answer", given.answer), IfSet("question", given.question),
             IfSet("score", given.score), IfSet("extra", given.extra), ScreenPathIfSet(given.place)}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

// Despite its name, this is the number of stars that the player gave.
inline UserProperty RateUsShownCount(int stars) { return {"rate_us_shown_count", UserProperty::Set, stars}; }
// The player has subscribed to the newsletter. The e-mail address itself is private and not reported.
inline UserProperty EmailSubscription() { return {"email_subscription", UserProperty::Set, "given"}; }

}  // namespace Quenvel::properties
