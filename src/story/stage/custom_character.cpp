#include "story/stage/custom_character.h"

#include "engine/motion/cross_fade.h"
#include "engine/motion/motion.h"
#include "engine/render/screen.h"

namespace Quenvel {

namespace {

constexpr float enterSeconds = 0.5f;
constexpr float leaveSeconds = 1;

// Figures are drawn looking to the left. A hero on the left looks at the others, who stand on the right.
bool IsMirroredOn(DialogSide side) { return side == DialogSide::Left; }

}  // namespace

Task<> CustomCharacter::Show(std::string emotion, DialogSide side) {
    if (!isOnStage) face.clear();
    if (hero->Body() && FindEmotion(*hero->Body(), emotion)) face = std::move(emotion);
    look->isMirrored = IsMirroredOn(side);
    eyeshine->ChangePose().scale.x = look->isMirrored ? -1 : 1;
    if (!isOnStage) {
        const Ref<CustomCharacter> self(this);  // the story may remove the character meanwhile
        co_await Enter(side);
        if (!self || !isOnStage) co_return;
    }
    look->ShowHero(*hero, face);
}

// The face changes when the character has entered.
Task<> CustomCharacter::Enter(DialogSide side) {
    FinishMotion();
    isOnStage = true;
    look->ShowHero(*hero);
    outside = side == DialogSide::Left ? -Screen::Get().Size().x : Screen::Get().Size().x;
    Root().ChangePose().offset.x = outside;  // waits there until the picture is ready
    Root().SetActive(true);
    const Ref<CustomCharacter> self(this);
    co_await WaitUntilReady(figure->Shown(), FigureSize());
    if (!self || !isOnStage) co_return;
    motion = Sequence(this)
                 .Append(Root(), {Property::OffsetX, outside, 0, enterSeconds})
                 .Join(Root(), {Property::Opacity, 0.f, 1, enterSeconds})
                 .Play();
    co_await motion;
}

void CustomCharacter::PlayEyeshine() { eyeshine->Find<Motion>()->Play(); }

PicturePtr CustomCharacter::Prepare(const BookHeroState& next, std::string_view emotion, DialogSide side) {
    PicturePtr picture = ComposeHero(HeroLook::Of(next), emotion, look->light, IsMirroredOn(side));
    picture->Prepare(FigureSize());
    return picture;
}

Vec CustomCharacter::FigureSize() { return figure->Measure(Screen::Get().Size(), {Node::Free, Node::Free}); }

void CustomCharacter::Hide() {
    if (!std::exchange(isOnStage, false)) return;
    FinishMotion();
    motion = Sequence(this)
                 .Append(Root(), {Property::OffsetX, {}, outside, leaveSeconds, Ease::Linear})
                 .Join(Root(), {Property::Opacity, {}, 0.8f, leaveSeconds, Ease::Linear})
                 .Play([this] { Root().SetActive(false); });
}

}  // namespace Quenvel
