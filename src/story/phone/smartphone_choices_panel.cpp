#include "story/phone/smartphone_choices_panel.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/view/stage.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/answer_actions.h"
#include "story/dialogue/choice_rules.h"
#include "story/script/line_text.h"
#include "story/stage/in_game_emotions.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {
constexpr float slideSeconds = 0.22f;
constexpr float secondsBetweenAnswers = 0.06f;
}  // namespace

void SmartphoneChoicesPanel::Show(std::vector<AnswerOption> answers) {
    leaving.Stop();
    options = std::move(answers);
    std::erase_if(options, [](const AnswerOption& answer) { return answer.id == 0; });  // there is no button for it
    wanted = {};
    for (const AnswerOption& answer : options)
        if (answer.priceDiamond > wanted.price) wanted = {ToMarkup(answer.optionText), answer.priceDiamond};
    float delay = 0;
    for (std::size_t i = 0; i < std::size(buttons); ++i) {
        buttons[i]->Root().SetActive(i < options.size());
        if (i >= options.size()) continue;
        AnswerOption shown = options[i];
        if (shown.answerType == UnlockType::RewardVideo) shown.answerType = UnlockType::Free;  // no ads on the phone
        buttons[i]->Show(shown);
        buttons[i]->SetClickAction([this, answer = options[i]] { Choose(answer); });
        buttons[i]->Appear(std::exchange(delay, delay + secondsBetweenAnswers));
    }
    const bool isPaid = ChoiceRules::HasPaidOptions(options);
    const std::string& reason = CurrentBook().Saves().currentMotivationText;
    motivation->SetText(ToMarkup(reason));
    motivation->SetActive(isPaid && !reason.empty());

    Root().SetInteractive(true);
    Root().SetActive(true);
    Stage::Get().LayOut();
    Animate(Root(), {Property::OffsetY, Root().Place().h, 0, slideSeconds});
    PlayTips();
    AnswerActions::ReportShown(options);
    if (isPaid) ChoiceRules::TryShowFirstChoiceTutor();
    EventsManager::Get().Publish(ChoiceMenuShownEvent{isPaid});
}

void SmartphoneChoicesPanel::Choose(const AnswerOption& answer) {
    EndTips();
    GameController& controller = GameController::Get();
    if (answer.IsPremium()) {
        wanted = {ToMarkup(answer.optionText), answer.priceDiamond};
        if (!AnswerActions::Pay(answer, controller.Place())) return;
        AnswerActions::CountPaidAnswer(answer, buttons[1]->Root());
    }
    controller.SaveReadingPosition();
    const bool hadPaidOptions = ChoiceRules::HasPaidOptions(options);
    if (hadPaidOptions) BookProgressCounter::RecordPaidChoice(controller.Book().Saves(), answer.id);
    if (hadPaidOptions && answer.answerType == UnlockType::Free) FreeChosenOverPaid.Raise();
    AnswerActions::Remember(answer);
    EventsManager::Get().Publish(
        ChallengeActionEvent{answer.IsPremium() ? ChallengeType::MakePremiumChoice : ChallengeType::MakeFreeChoice});
    AnswerActions::ReportChoice(answer);
    if (auto* const emotions = InGameEmotions::Find()) emotions->Show(answer.motivationId);
    Leave(answer);
    controller.RunClosure(answer.nextBlock);
    AnswerChosen.Raise();
}

void SmartphoneChoicesPanel::Leave(const AnswerOption& answer) {
    Root().SetInteractive(false);
    for (std::size_t i = 0; i < std::min(options.size(), std::size(buttons)); ++i) {
        buttons[i]->SetClickAction({});
        buttons[i]->Leave(options[i].id == answer.id);
    }
    options.clear();
    leaving = Sequence(this)
                  .Wait(DialogAnswerButton::leavingSeconds)
                  .Append(Root(), {Property::OffsetY, {}, Root().Place().h, slideSeconds, Ease::In})
                  .Play([this] { Root().SetActive(false); });
}

}  // namespace Quenvel
