#pragma once

#include "analytics/event.h"

// Lines of stories and chats, and the answers that players choose.
namespace Quenvel::events {

struct ShownLine {
    bool isChoice = false;
    std::string_view text;
    std::string_view language;
    std::string_view sounds;  // which sounds are on: "sounds_and_music", "sounds", "music" or "silence"
    bool isPaid = false;      // at least one answer costs something
    std::string_view path;
    std::string_view kind;
    // Only in chats:
    std::string_view source, speaker, progress, extra;
};
inline AnalyticsEvent DialogueShown2(const ShownLine& line) {
    return {"dialogue_shown_2",
            Reach::Cloud,
            {IfSet("source", line.source),
             IfSet("speaker", line.speaker),
             IfSet("progress", line.progress),
             IfSet("extra", line.extra),
             {"is_choice", line.isChoice},
             IfSet("text", line.text),
             IfSet("language", line.language),
             IfSet("sounds", line.sounds),
             {"payment", line.isPaid && line.isChoice ? "paid" : "free"},
             {"kind", line.kind},
             ScreenPathIfSet(line.path)}};
}

struct SelectedChoice {
    std::string_view type;
    std::string_view tags;  // as JSON
    std::string_view kind;
    int price = 0;
    std::string_view payment;
    std::string_view text;
    std::string_view language;
};
inline AnalyticsEvent ChoicesSelected2(const SelectedChoice& choice) {
    return {"choices_selected_2",
            Reach::Everyone,
            {{"choice_type", choice.type},
             IfSet("tags", choice.tags == "{}" || choice.tags == "null" ? "" : choice.tags),
             {"choice_kind", choice.kind},
             {"price", choice.price},
             {"payment", choice.payment},
             {"text", choice.text},
             {"language", choice.language}}};
}

inline AnalyticsEvent CrystalSpentOn(int price, std::string_view kind, std::string_view answer) {
    return {"crystal_spent_on", Reach::Product, {{"price", price}, {"kind", kind}, {"answer", answer}}};
}

// The player's fourth paid answer: an event for cloud analytics and one for product analytics.
inline AnalyticsEvent FourthPremiumAnswer() { return {"fourth_premium_answer", Reach::Cloud}; }
inline AnalyticsEvent PremiumAnswersMilestone() { return {"premium_answers_milestone", Reach::Product}; }

inline AnalyticsEvent GoBackWindowShown() { return {"go_back_window_shown", Reach::Product}; }
inline AnalyticsEvent GoBackButtonPressed() { return {"go_back_button_pressed", Reach::Product}; }
inline AnalyticsEvent ScreenButtonPressed(std::string_view button, std::string_view value) {
    return {"screen_button_pressed", Reach::Product, {{"button", button}, {"value", value}}};
}

}  // namespace Quenvel::events
