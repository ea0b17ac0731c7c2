#include "story/stage/custom_character.h"

#include "engine/motion/cross_fade.h"
#include "engine/motion/tween.h"
#include "engine/render/screen.h"

namespace Quenvel {

namespace {

constexpr float moveDistance = 260;  // in units; the character fades in on the way
constexpr float enterSeconds = 0.3f;
constexpr float leaveSeconds = 0.22f;

}  // namespace

Task<> CustomCharacter::Show(std::string emotion, DialogSide side) {
    if (hero->Body() && FindEmotion(*hero->Body(), emotion)) face = std::move(emotion);
    look->ShowHero(*hero, face);
    if (std::exchange(isOnStage, true)) co_return;
    entranceOffset = side == DialogSide::Left ? -moveDistance : side == DialogSide::Middle ? 0 : moveDistance;
    Root().SetActive(true);
    Root().SetOpacity(0);

    const Ref<CustomCharacter> self(this);  // the story may remove the character meanwhile
    co_await WaitUntilReady(figure->Shown(), FigureSize());
    if (!self || !isOnStage) co_return;
    const TweenHandle entering = Sequence(this)
                                     .Append(Root(), {Property::OffsetX, entranceOffset, 0, enterSeconds})
                                     .Join(Root(), {Property::Opacity, 0.f, 1, enterSeconds})
                                     .Play();
    co_await entering;
}

PicturePtr CustomCharacter::Prepare(const BookHeroState& next, std::string_view emotion) {
    PicturePtr picture = ComposeHero(HeroLook::Of(next), emotion, look->light);
    picture->Prepare(FigureSize());
    return picture;
}

Vec CustomCharacter::FigureSize() { return figure->Measure(Screen::Get().Size(), {Node::Free, Node::Free}); }

void CustomCharacter::Hide(bool withoutAnimation) {
    if (!std::exchange(isOnStage, false)) return;
    const float seconds = withoutAnimation ? 0 : leaveSeconds;
    Sequence(this)
        .Append(Root(), {Property::OffsetX, {}, entranceOffset, seconds, Ease::In})
        .Join(Root(), {Property::Opacity, {}, 0, seconds, Ease::In})
        .Play([this] { Root().SetActive(isOnStage); });
}

}  // namespace Quenvel
