#include "story/dialogue/answer_list.h"

#include "story/dialogue/dialog_system.h"

namespace Quenvel {

std::vector<std::string> AnswerList::ShownOptionTexts() const {
    std::vector<std::string> texts;
    for (const AnswerOption& answer : options) texts.push_back(answer.optionText);
    return texts;
}

void AnswerList::PlayTip() {
    tip = {};
    veil->SetOpacity(0);
    for (Element<DialogAnswerButton>& button : buttons) {
        if (!button->Root().IsActive() || !button->HasTip()) continue;
        tip = ShowTip(*button);
        return;
    }
}

// Waits until the player sees the answers, because a window explains the first ones.
Task<> AnswerList::ShowTip(DialogAnswerButton& button) {
    co_await DialogSystem::UntilWindowsAreClosed();
    co_await Seconds(1);
    button.PlayTip();
    Highlight(&button);
    co_await Seconds(DialogAnswerButton::tipSeconds);
    Highlight(nullptr);
}

void AnswerList::EndTip() {
    tip = {};
    Animate(*veil, {Property::Opacity, {}, 0, DialogAnswerButton::leavingSeconds});
}

void AnswerList::Highlight(const DialogAnswerButton* highlighted) {
    Animate(*veil, {Property::Opacity, {}, highlighted ? 1.f : 0.f, 0.3f});
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->SetDimmed(highlighted && highlighted != &*button);
}

}  // namespace Quenvel
