#include "story/dialogue/dialog_answer_button.h"

#include "engine/render/text_block.h"
#include "story/dialogue/show_price.h"
#include "story/script/line_text.h"

namespace Quenvel {

// Returns nullopt if the player's memberships don't pay for the answer.
static std::optional<FreeChoices::Count> FreeForMember(const AnswerOption& answer) {
    if (answer.IsVipFree()) return FreeChoices::Shown(answer.FreeStock());
    if (answer.IsPremFree()) return FreeChoices::Count{.isUnlimited = true};
    return std::nullopt;
}

void DialogAnswerButton::OnCreated() {
    for (Element<Button>* const button : {&free, &paid, &rewarded})
        (*button)->Tapped.Connect(this, [this] {
            if (const std::function<void()> action = clickAction) action();
        });
}

void DialogAnswerButton::Show(const AnswerOption& answer) {
    leaving.Stop();  // this button's last answer may have been taken a moment ago
    tearing.Stop();
    const std::optional<FreeChoices::Count> forMember = FreeForMember(answer);
    const bool isPaid = forMember || answer.priceDiamond > 0;
    face = answer.answerType == UnlockType::RewardVideo ? &*rewarded : isPaid ? &*paid : &*free;
    for (Element<Button>* const button : {&free, &paid, &rewarded}) (*button)->SetActive(&**button == face);
    face->SetText(ToMarkup(answer.optionText));
    ShowPrice(*paid, answer.priceDiamond, forMember);
    if (Node* const stub = paid->FindNode("stub")) stub->ChangePose() = {};  // it may have been torn off
    tip->SetText(EscapeMarkup(answer.animationTip));
    hasTip = answer.IsPremium() && !answer.animationTip.empty();
    tip->SetActive(false);
    Root().SetActive(true);
}

// Ignores taps until the answer is visible, because they were meant for the line before.
void DialogAnswerButton::Grow(float delay) {
    Root().SetInteractive(false);
    Sequence(this).Wait(delay).Append(Root(), {Property::Scale, 0.f, 1, growingSeconds, Ease::Overshoot}).Play([this] {
        Root().SetInteractive(true);
    });
}

void DialogAnswerButton::Shrink(float delay) {
    Sequence(this).Wait(delay).Append(Root(), {Property::Scale, {}, 0, growingSeconds, Ease::In}).Play();
}

void DialogAnswerButton::Appear(float delay) {
    Root().SetInteractive(false);
    Sequence(this)
        .Wait(delay)
        .Append(Root(), {Property::Opacity, 0.f, 1, 0.22f})
        .Join(Root(), {Property::OffsetY, 32.f, 0, 0.22f})
        .Play([this] { Root().SetInteractive(true); });
}

void DialogAnswerButton::Leave(bool isChosen) {
    if (isChosen) TearOffPrice();
    constexpr float fading = 0.15f;
    const float delay = isChosen ? leavingSeconds - fading : 0;
    leaving = Sequence(this).Wait(delay).Append(Root(), {Property::Opacity, {}, 0, fading, Ease::In}).Play();
}

void DialogAnswerButton::TearOffPrice() {
    Node* const stub = face == &*paid ? paid->FindNode("stub") : nullptr;
    if (!stub) return;
    constexpr float seconds = 0.3f;
    tearing = Sequence(this)
                  .Append(*stub, {Property::OffsetX, 0.f, 40, seconds})
                  .Join(*stub, {Property::Turn, 0.f, 6, seconds})
                  .Join(*stub, {Property::Opacity, 1.f, 0, seconds, Ease::In})
                  .Play();
}

void DialogAnswerButton::SetTipShown(bool isShown) {
    constexpr float seconds = 0.3f;
    constexpr float behind = 56;
    if (tip->IsActive() == isShown) return;
    if (isShown) {
        tip->SetActive(true);
        tip->ChangePose().offset.y = behind;
        tip->SetOpacity(0);
    }
    Animate(*tip, {Property::OffsetY, {}, isShown ? 0 : behind, seconds, Ease::In});
    Animate(*tip, {Property::Opacity, {}, isShown ? 1.f : 0, seconds}, [this, isShown] { tip->SetActive(isShown); });
}

void DialogAnswerButton::SetDimmed(bool isDimmed) {
    Animate(Root(), {Property::Opacity, {}, isDimmed ? 0.4f : 1, 0.3f});
}

void DialogAnswerButton::PlayAutoChoice(std::function<void()> done) {
    constexpr float step = 0.15f;
    Sequence(this)
        .Append(Root(), {Property::Opacity, 1.f, 0.5f, step})
        .Append(Root(), {Property::Opacity, 0.5f, 1, step})
        .Repeat(2)
        .Play(std::move(done));
}

}  // namespace Quenvel
