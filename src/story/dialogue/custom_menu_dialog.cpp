#include "story/dialogue/custom_menu_dialog.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/events/offers.h"
#include "core/events/events_manager.h"
#include "economy/ads/ads_service.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/answer_actions.h"
#include "story/dialogue/choice_rules.h"
#include "story/script/line_text.h"
#include "story/stage/in_game_emotions.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr float secondsBetweenAnswers = 0.2f;
constexpr int supportPrice = 25;

std::string CurrentPlace() { return GameController::Get().Place(); }

}  // namespace

void CustomMenuDialog::OnCreated() { timer->Ended.Connect(this, &CustomMenuDialog::OnTimerEnd); }

void CustomMenuDialog::Show(std::vector<AnswerOption> answers, int seconds) {
    BookSaveData& save = CurrentBook().Saves();
    save.lastChoiceDialog.Set(save.CurrentProgress());
    for (const AnswerOption& answer : answers)
        if (answer.IsPremium() && GameController::Get().TryRecord(OneTimeChange::PaidAnswerShown))
            save.RegisterPaidChoiceShown(CurrentBook().ChapterProgress());
    hasPremiumOption = ChoiceRules::HasPaidOptions(answers);
    Present(std::move(answers), [this](const AnswerOption& answer) { ChooseOption(answer); });
    if (seconds > 0) timer->StartTimer(seconds);
}

void CustomMenuDialog::AnnounceTimer(int seconds) {
    Hide();
    timer->ShowTime(seconds);
    Root().SetActive(true);
}

void CustomMenuDialog::Present(std::vector<AnswerOption> answers, const AnswerCallback& takeAnswer) {
    Hide();
    ++menuCount;
    wanted = {};
    options = std::move(answers);
    for (const AnswerOption& answer : options) {
        if (answer.id == 0) continue;
        buttons[answer.id - 1]->Show(answer);
        buttons[answer.id - 1]->SetClickAction([takeAnswer, answer] { takeAnswer(answer); });
    }
    float delay = 0;
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->Grow(std::exchange(delay, delay + secondsBetweenAnswers));
    Root().SetInteractive(true);
    Root().SetActive(true);
    PlayTips();
}

void CustomMenuDialog::Hide() {
    leaving.Stop();
    timer->StopTimer();
    timer->Root().SetActive(false);
    for (Element<DialogAnswerButton>& button : buttons) {
        button->SetClickAction({});
        button->Root().SetActive(false);
    }
    Root().SetActive(false);
    options.clear();
}

// --- Taking an answer ------------------------------------------------------------------------------------------------

void CustomMenuDialog::ChooseOption(const AnswerOption& answer) {
    EndTips();
    timer->StopTimer();
    switch (answer.answerType) {
        case UnlockType::Free: return FinishAnswer(answer);
        case UnlockType::RewardVideo: return TakeRewardVideoAnswer(answer);
        case UnlockType::Premium:
        case UnlockType::Sub: return TakePremiumAnswer(answer);
    }
}

void CustomMenuDialog::TakePremiumAnswer(const AnswerOption& answer) {
    wanted = {ToMarkup(answer.optionText), answer.priceDiamond};
    if (!AnswerActions::Pay(answer, CurrentPlace())) return;
    AnalyticsSender::SendEvent(events::CrystalSpentOn(answer.priceDiamond, "answer", answer.originalText));
    AnswerActions::CountPaidAnswer(answer, buttons[1]->Root());
    FinishAnswer(answer);
}

void CustomMenuDialog::TakeRewardVideoAnswer(const AnswerOption& answer) {
    const auto finish = [menu = Ref(this), number = menuCount, answer](bool watched) {
        if (watched && menu && menu->menuCount == number && menu->Root().IsInteractive()) menu->FinishAnswer(answer);
    };
    AdsService::Get().ShowRewardedAd(finish, CurrentPlace(), "answer", AdPlacement::Choice);
}

void CustomMenuDialog::FinishAnswer(const AnswerOption& answer) {
    if (answer.answerType != UnlockType::RewardVideo)
        EventsManager::Get().Publish(ChallengeActionEvent{answer.IsPremium() ? ChallengeType::MakePremiumChoice
                                                                             : ChallengeType::MakeFreeChoice});
    BookSaveData& save = CurrentBook().Saves();
    if (hasPremiumOption) BookProgressCounter::RecordPaidChoice(save, answer.id);
    AnswerActions::ReportChoice(answer);
    if (std::exchange(hasPremiumOption, false) && answer.answerType == UnlockType::Free) FreeChosenOverPaid.Raise();
    AnswerActions::Remember(answer);
    if (!answer.consequence.empty()) save.remBadgeText.Set(answer.consequence);
    if (auto* const emotions = InGameEmotions::Find()) emotions->Show(answer.motivationId);
    Leave(answer);
}

// The story's position changes immediately, so that nothing can happen between an answer and its consequences. What the
// player sees continues when the answers have left, from the last to the first.
void CustomMenuDialog::Leave(const AnswerOption& answer) {
    Root().SetInteractive(false);
    if (answer.id > 0) buttons[answer.id - 1]->TearOffPrice();
    float delay = 0;
    for (Element<DialogAnswerButton>& button : std::views::reverse(buttons))
        if (button->Root().IsActive()) button->Shrink(std::exchange(delay, delay + secondsBetweenAnswers));
    const float seconds = delay - secondsBetweenAnswers + DialogAnswerButton::growingSeconds;
    leaving = Sequence(this).Wait(seconds).Play([this] { Left.Raise(); });
    GameController& controller = GameController::Get();
    controller.SaveReadingPosition();
    controller.RunClosure(answer.nextBlock);
    AnswerChosen.Raise();
}

void CustomMenuDialog::OnTimerEnd() {
    EndTips();  // a tip that ends while the answer is blinking would stop that, and the answer would never be taken
    const auto timeoutAnswer = std::ranges::find_if(options.rbegin(), options.rend(), &AnswerOption::isRnd);
    const auto place = [](const AnswerOption& answer) {  // answers without a button come last
        return answer.id > 0 ? answer.id : std::numeric_limits<int>::max();
    };
    const AnswerOption answer =
        timeoutAnswer == options.rend() ? *std::ranges::min_element(options, {}, place) : *timeoutAnswer;
    const auto takeAnswer = [this, answer] {
        Root().SetInteractive(true);  // the player may be unable to pay for it
        ChooseOption(answer);
    };
    if (answer.id == 0) return takeAnswer();
    Root().SetInteractive(false);
    buttons[answer.id - 1]->PlayAutoChoice(takeAnswer);
}

// --- Support for the authors -----------------------------------------------------------------------------------------

void CustomMenuDialog::ShowSupportUs(ScriptClosure next) {
    AnalyticsSender::SendEvent(
        events::OfferShown2({.offer = "support_us", .screenId = "SupportUs", .path = CurrentPlace()}));
    AnalyticsSender::SendEvent(events::SupportUsShown());
    const AnswerOption support{.id = 1,
                               .answerType = UnlockType::Premium,
                               .optionText = Localization::Translate("TXT_SUPPORT_AUTHORS"),
                               .priceDiamond = supportPrice,
                               .nextBlock = next};
    const AnswerOption skip{.id = 2, .optionText = Localization::Translate("TXT_SUPPORT_LATER"), .nextBlock = next};
    Present({support, skip}, [this](const AnswerOption& answer) {
        const SpendingReason reason{.source = CurrentPlace(),
                                    .itemName = "support_us",
                                    .itemDetail = "support_us",
                                    .wanted = ToMarkup(answer.optionText)};
        if (answer.IsPremium() && !UserData::Get().currencyData.TrySpendDiamonds(supportPrice, reason)) return;
        Leave(answer);
    });
}

}  // namespace Quenvel
