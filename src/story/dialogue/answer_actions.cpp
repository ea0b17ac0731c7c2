#include "story/dialogue/answer_actions.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "economy/memberships/free_choices.h"
#include "engine/view/node.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/choice_rules.h"
#include "story/script/line_text.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel::AnswerActions {

void ReportShown(const std::vector<AnswerOption>& answers) {
    AnalyticsEvent event("choices_shown", Reach::Product);
    for (std::size_t i = 0; i < answers.size(); ++i) {
        const AnswerOption& answer = answers[i];
        const auto add = [&](const char* key, EventValue value) {
            event.parameters.emplace_back(fmt::format("{}_{}", key, i), std::move(value));
        };
        add("id", answer.id);
        add("text", answer.originalText);
        add("type", boost::describe::enum_to_string(answer.answerType, ""));
        add("price", answer.priceDiamond);
        add("force", boost::json::value(answer.force));
    }
    const bool isPremium = std::ranges::any_of(answers, &AnswerOption::IsPremium);
    const bool isForMembers = std::ranges::any_of(answers, &AnswerOption::IsSub);
    if (isPremium || isForMembers)
        event.parameters.emplace_back("summary", !isForMembers ? "premium" : isPremium ? "premium_sub" : "sub");
    AnalyticsSender::SendEvent(std::move(event));
}

bool Pay(const AnswerOption& answer, const std::string& place) {
    if (answer.IsVipFree() && FreeChoices::TryUse(answer.FreeStock(), answer.originalText)) return true;
    return UserData::Get().currencyData.TrySpendDiamonds(answer.priceDiamond, {.source = place,
                                                                               .itemName = "answer",
                                                                               .itemDetail = answer.originalText,
                                                                               .wanted = ToMarkup(answer.optionText)});
}

void CountPaidAnswer(const AnswerOption& answer, const Node& second) {
    CommonData& common = UserData::Get().commonData;
    const Vec from = second.OnStage().Middle();
    LocalSettings::MakePaidAnswer(from.x, from.y);
    CurrentBook().Saves().paidChoicesMade.Add(1);
    if (!answer.IsPremium()) return;
    common.premiumAnswersCount.Add(1);
    if (common.premiumAnswersCount != 4) return;
    AnalyticsSender::SendEvent(events::FourthPremiumAnswer());
    AnalyticsSender::SendEvent(events::PremiumAnswersMilestone());
}

void ReportChoice(const AnswerOption& answer) {
    const bool isPaid = answer.IsPremium() || answer.IsSub();
    if (isPaid) UserData::Get().readerData.paidChoicesCount.Add(1);
    const std::string tags = ToJson(answer.tags);
    AnalyticsSender::SendEvent(events::ChoicesSelected2({.type = "dialogue",
                                                         .tags = tags,
                                                         .kind = answer.isTimingChoice ? "timed" : "untimed",
                                                         .price = isPaid ? answer.priceDiamond : 0,
                                                         .payment = isPaid ? "paid" : "free",
                                                         .text = answer.originalText,
                                                         .language = Localization::Current().code}));
}

void Remember(const AnswerOption& answer) {
    GameBook& book = CurrentBook();
    if (!answer.rem.empty()) book.AddRemData(answer.rem);
    BookSaveData& save = book.Saves();
    if (!save.currentMotivationText->empty()) save.previousMotivationText.Set(save.currentMotivationText);
    save.currentMotivationText.Set("");
}

}  // namespace Quenvel::AnswerActions
