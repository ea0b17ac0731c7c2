#include "story/dialogue/answer_list.h"

#include "story/dialogue/premium_animation.h"

namespace Quenvel {

std::vector<std::string> AnswerList::ShownOptionTexts() const {
    std::vector<std::string> texts;
    for (const AnswerOption& answer : options) texts.push_back(answer.optionText);
    return texts;
}

void AnswerList::PlayTips() {
    std::vector<DialogAnswerButton*> answers;
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive() && button->HasTip()) answers.push_back(&*button);
    if (!answers.empty()) tips = Command::Create<PremiumAnimation>(Object(), *this, std::move(answers));
}

void AnswerList::EndTips() {
    if (tips) tips->Finish(true);
}

void AnswerList::Highlight(const DialogAnswerButton* highlighted) {
    Animate(*veil, {Property::Opacity, {}, highlighted ? 1.f : 0.f, 0.3f});
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->SetDimmed(highlighted && highlighted != &*button);
}

}  // namespace Quenvel
