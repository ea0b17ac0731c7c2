#include "story/dialogue/answer_places.h"

#include "story/dialogue/dialog_system.h"

namespace Quenvel {

std::vector<std::string> AnswerPlaces::ShownOptionTexts() const {
    std::vector<std::string> texts;
    for (const AnswerOption& answer : options) texts.push_back(answer.optionText);
    return texts;
}

void AnswerPlaces::PlayTip() {
    tip = {};
    veil->SetOpacity(0);
    for (Element<DialogAnswerButton>& place : buttons) {
        if (!place->Root().IsActive() || !place->HasTip()) continue;
        tip = ShowTip(*place);
        return;
    }
}

// Once the reader sees the answers: the first ones are explained by a window.
Task<> AnswerPlaces::ShowTip(DialogAnswerButton& button) {
    co_await DialogSystem::UntilNothingIsInFront();
    co_await Seconds(1);
    button.PlayTip();
    ShowInLight(&button);
    co_await Seconds(DialogAnswerButton::tipSeconds);
    ShowInLight(nullptr);
}

void AnswerPlaces::EndTip() {
    tip = {};
    Animate(*veil, {Property::Opacity, {}, 0, DialogAnswerButton::leavingSeconds});
}

void AnswerPlaces::ShowInLight(const DialogAnswerButton* only) {
    Animate(*veil, {Property::Opacity, {}, only ? 1.f : 0.f, 0.3f});
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->StandBack(only && only != &*button);
}

}  // namespace Quenvel
