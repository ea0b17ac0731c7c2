#include "story/stage/custom_stage.h"

#include "engine/motion/cross_fade.h"
#include "engine/view/stage.h"
#include "ui/widgets/safe_area.h"

namespace Quenvel {

namespace {

constexpr float shiftSeconds = 0.5f;
constexpr float panSeconds = 1;
constexpr float fadeSeconds = 0.5f;
constexpr float dimSeconds = 0.3f;

// The tint that the lighting of a background gives to the characters. Faces stay bright in the dark.
Color TintFor(AmbianceColorKey key) {
    using enum AmbianceColorKey;
    switch (key) {
        case without_effects: break;
        case warm_light_inside: return {255, 248, 236};
        case warm_light_outside: return {255, 250, 240};
        case warm_dark_inside: return {255, 240, 224};
        case warm_dark_outside: return {252, 239, 230};
        case cold_light_inside: return {244, 249, 255};
        case cold_light_outside: return {240, 247, 255};
        case cold_dark_inside: return {230, 236, 252};
        case cold_dark_outside: return {226, 234, 250};
        case darkness: return {150, 160, 190};
        case sunset_pink: return {255, 234, 224};
        case fr_pink: return {255, 232, 238};
        case club_pink: return {255, 208, 228};
        case club_purple: return {226, 208, 255};
        case club_red: return {255, 206, 196};
        case club_blue: return {204, 220, 255};
        case magic_purple: return {232, 216, 255};
        case magic_blue: return {212, 232, 255};
    }
    return {};
}

}  // namespace

// --- The background --------------------------------------------------------------------------------------------------

void CustomStage::OnCreated() {
    SafeArea::Get().ResolutionChanged.Connect(this, [this] {
        float& shift = place->ChangePose().offset.x;
        shift = std::clamp(shift, -SideOverflow(), SideOverflow());
    });
}

float CustomStage::SideOverflow() {
    Stage::Get().LayOut();
    return (place->Place().w - Screen::Get().Size().x) / 2;
}

Task<> CustomStage::ChangeBackground(PicturePtr next, AmbianceColorKey key, bool animate) {
    SetBackFade(false);
    background = next;
    blurred->SetPicture(next);
    if (animate) {
        Task<> ready = WaitUntilReady(next, {picture->Place().w, picture->Place().h});
        // When a scene opens, its first background is already visible and doesn't fade in again. Once a character has
        // appeared, the same picture stands for another place.
        const bool isThere = picture->Shown() == next && characters.Count() == 0;
        if (isThere) {
            co_await Animate(*place, {Property::OffsetX, {}, SideOverflow(), fadeSeconds, Ease::Linear});
        } else {
            co_await Animate(*picture, {Property::Opacity, {}, 0, fadeSeconds, Ease::Linear});
        }
        co_await ready;
    }
    picture->SetPicture(next);
    ApplyAmbianceColor(key);
    if (!animate) co_return;
    place->ChangePose().offset.x = SideOverflow();
    Animate(*picture, {Property::Opacity, {}, 1, fadeSeconds, Ease::Linear});
    co_await Pan({-SideOverflow(), 0});
}

void CustomStage::ApplyAmbianceColor(AmbianceColorKey key) {
    light = TintFor(key);
    for (std::size_t i = 0; i < characters.Count(); ++i) characters[i].SetLight(light);
}

void CustomStage::ShiftBackground(DialogSide speaker) {
    const float to = speaker == DialogSide::Left ? SideOverflow() : speaker == DialogSide::Right ? -SideOverflow() : 0;
    Animate(*place, {Property::OffsetX, {}, to, shiftSeconds, Ease::Linear});
}

void CustomStage::SetBackFade(bool dark) {
    Animate(*dimmer, {Property::Opacity, {}, dark ? 1.f : 0.f, dimSeconds, Ease::Linear});
}

Task<> CustomStage::LookAround() {
    FinishMotions();
    return Pan({SideOverflow(), -SideOverflow(), place->GetPose().offset.x});
}

Task<> CustomStage::Pan(std::vector<float> stops) {
    constexpr float restSeconds = 0.5f;  // before the first stop and after the last one
    Sequence sequence(this);
    sequence.Wait(restSeconds);
    for (const float stop : stops) sequence.Append(*place, {Property::OffsetX, {}, stop, panSeconds, Ease::Linear});
    co_await sequence.Wait(restSeconds).Play();
}

// --- The characters --------------------------------------------------------------------------------------------------

CustomCharacter& CustomStage::AddCharacter() {
    CustomCharacter& character = characters.Add();
    character.SetLight(light);
    return character;
}

void CustomStage::FinishMotions() {
    for (std::size_t i = 0; i < characters.Count(); ++i) characters[i].FinishMotion();
}

}  // namespace Quenvel
