#include "ui/windows/screen_fader.h"

#include "core/game.h"
#include "core/scenes/scenes_service.h"
#include "engine/view/button.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {
struct Fader {
    Ref<ScreenFader> panel;
};
}  // namespace

ScreenFader& ScreenFader::Get() {
    Ref<ScreenFader>& panel = Game::The<Fader>().panel;
    if (!panel) {
        panel = Open<ScreenFader>(Stage::Get().Root());
        panel->Root().SetActive(false);
    }
    return *panel;
}

bool ScreenFader::TryFadeInCurrentScene() {
    if (!ScenesService::IsGameSceneActive()) return false;
    Get().FadeIn(0, [] { FadeOut(0.4f, 0.7f); });
    return true;
}

void ScreenFader::SetFaderVisible(bool isVisible, bool isBlack) {
    ScreenFader& fader = Get();
    fader.Root().SetActive(isVisible);
    fader.Root().SetOpacity(1);
    fader.image->SetVisible(!isBlack);
    if (isVisible) fader.ShowBook();
}

void ScreenFader::FadeIn(float seconds, std::function<void()> done) {
    Root().SetActive(true);
    ShowBook();
    Animate(*heart, {Property::Opacity, 0, 1, seconds});
    fading.Stop();
    const TweenHandle tween = Animate(Root(), {Property::Opacity, 0, 1, seconds / 2}, std::move(done));
    if (tween.IsPlaying()) fading = tween;
}

void ScreenFader::FadeOut(float seconds, float delay) {
    ScreenFader& fader = Get();
    fader.fading.Stop();
    fader.fading = Sequence(&fader)
                       .Wait(delay)
                       .Append(fader.Root(), {Property::Opacity, {}, 0, seconds})
                       .Join(*fader.heart, {Property::Opacity, {}, 0, seconds / 2})
                       .Play([&fader] { fader.Root().SetActive(false); });
}

void ScreenFader::ShowBook() {
    const auto& current = Game::The<Cover>().current;
    const PicturePtr cover = current ? current() : nullptr;
    image->SetActive(cover != nullptr);
    if (cover) image->SetPicture(cover);
}

static Task<> ShowLeaveButtonLater(Ref<Node> overlay) {
    constexpr double delay = 9;  // seconds
    co_await Seconds(delay);
    if (overlay) overlay->FindNode("wayOut")->SetActive(true);
}

void LoadingOverlay::Show(std::function<void()> onLeft) {
    Ref<Node>& shown = Game::The<LoadingOverlay>().shown;
    if (shown) return;
    shown = static_cast<Node&>(Stage::Get().Root().Adopt(Layouts::Get().Build("loading_overlay")));
    shown->FindNode<Button>("leave")->Tapped.Connect([onLeft = std::move(onLeft)] {
        const auto callback = onLeft;  // a copy, because `Hide` destroys this lambda
        Hide();
        if (callback) callback();
    });
    Spawn(ShowLeaveButtonLater(shown));
}

void LoadingOverlay::Hide() {
    if (const Ref<Node> shown = std::exchange(Game::The<LoadingOverlay>().shown, nullptr)) shown->Destroy();
}

bool LoadingOverlay::IsShown() { return static_cast<bool>(Game::The<LoadingOverlay>().shown); }

}  // namespace Quenvel
