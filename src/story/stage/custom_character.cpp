#include "story/stage/custom_character.h"

#include "engine/motion/cross_fade.h"
#include "engine/motion/tween.h"
#include "engine/render/screen.h"

namespace Quenvel {

namespace {

constexpr float way = 260;  // in units; it fades in on it
constexpr float comingSeconds = 0.3f;
constexpr float goingSeconds = 0.22f;

}  // namespace

Task<> CustomCharacter::Show(std::string emotion, DialogSide side) {
    if (hero->Body() && FindEmotion(*hero->Body(), emotion)) face = std::move(emotion);
    look->ShowHero(*hero, face);
    if (std::exchange(isThere, true)) co_return;
    entrance = side == DialogSide::Left ? -way : side == DialogSide::Middle ? 0 : way;
    Root().SetActive(true);
    Root().SetOpacity(0);

    const Ref<CustomCharacter> self(this);  // the story may take them off the stage meanwhile
    co_await UntilReady(figure->Shown(), FigureSize());
    if (!self || !isThere) co_return;
    const TweenHandle coming = Sequence(this)
                                   .Append(Root(), {Property::OffsetX, entrance, 0, comingSeconds})
                                   .Join(Root(), {Property::Opacity, 0.f, 1, comingSeconds})
                                   .Play();
    co_await coming;
}

PicturePtr CustomCharacter::Prepare(const BookHeroState& next, std::string_view emotion) {
    PicturePtr picture = ComposeHero(HeroLook::Of(next), emotion, look->light);
    picture->Prepare(FigureSize());
    return picture;
}

Vec CustomCharacter::FigureSize() { return figure->Measure(Screen::Get().Size(), {Node::Free, Node::Free}); }

void CustomCharacter::Hide(bool withoutAnimation) {
    if (!std::exchange(isThere, false)) return;
    const float seconds = withoutAnimation ? 0 : goingSeconds;
    Sequence(this)
        .Append(Root(), {Property::OffsetX, {}, entrance, seconds, Ease::In})
        .Join(Root(), {Property::Opacity, {}, 0, seconds, Ease::In})
        .Play([this] { Root().SetActive(isThere); });
}

}  // namespace Quenvel
