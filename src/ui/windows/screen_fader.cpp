#include "ui/windows/screen_fader.h"

#include "core/game.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {
struct Fader : Singleton<Fader> {
    Ref<ScreenFader> panel;
};
}  // namespace

ScreenFader& ScreenFader::Get() {
    Ref<ScreenFader>& panel = Fader::Get().panel;
    if (!panel) {
        panel = Open<ScreenFader>(Stage::Get().Root());
        panel->Root().SetActive(false);
    }
    return *panel;
}

bool ScreenFader::TryFadeInCurrentScene() {
    if (!ScenesService::IsGameSceneActive()) return false;
    Get().FadeIn(0, [] { FadeOut(0.4f, 0.7f); });
    GameManager::Get().PostponeDrawing();  // until the cover is loaded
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
    const auto& current = Cover::Get().current;
    const PicturePtr cover = current ? current() : nullptr;
    image->SetActive(cover != nullptr);
    if (cover) image->SetPicture(cover);
}

}  // namespace Quenvel
