#include "story/dialogue/answer_places.h"

namespace Quenvel {

void AnswerPlaces::PlayTip() {
    tip.Stop();
    veil->SetOpacity(0);
    for (Element<DialogAnswerButton>& place : buttons) {
        if (!place->Root().IsActive() || !place->HasTip()) continue;
        const auto begin = [this, button = &*place] {
            button->PlayTip();
            ShowInLight(button);
        };
        tip = Sequence(this).Wait(1).Call(begin).Wait(DialogAnswerButton::tipSeconds).Play([this] {
            ShowInLight(nullptr);
        });
        return;
    }
}

void AnswerPlaces::EndTip() {
    tip.Stop();
    Animate(*veil, {Property::Opacity, {}, 0, DialogAnswerButton::leavingSeconds});
}

void AnswerPlaces::ShowInLight(const DialogAnswerButton* only) {
    Animate(*veil, {Property::Opacity, {}, only ? 1.f : 0.f, 0.3f});
    for (Element<DialogAnswerButton>& button : buttons)
        if (button->Root().IsActive()) button->StandBack(only && only != &*button);
}

}  // namespace Quenvel
