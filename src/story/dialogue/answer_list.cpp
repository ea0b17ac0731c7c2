#include "story/dialogue/answer_list.h"

#include "story/dialogue/premium_animation.h"

namespace Quenvel {

std::vector<std::string> AnswerList::ShownOptionTexts() const {
    std::vector<std::string> texts;
    for (const AnswerOption& answer : options) texts.push_back(answer.optionText);
    return texts;
}

void AnswerList::PlayTip() {
    const auto answer = std::ranges::find_if(
        buttons, [](Element<DialogAnswerButton>& button) { return button->Root().IsActive() && button->HasTip(); });
    if (answer != std::end(buttons)) tip = Command::Create<PremiumAnimation>(Object(), *this, **answer);
}

void AnswerList::EndTip() {
    if (tip) tip->Finish(true);
}

void AnswerList::Highlight(const DialogAnswerButton* highlighted) {
    Animate(*veil, {Property::Opacity, {}, highlighted ? 1.f : 0.f, 0.3f});
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->SetDimmed(highlighted && highlighted != &*button);
}

}  // namespace Quenvel
