#include "ui/loading/loading_window.h"

#include <cmath>

#include "core/scenes/scenes_service.h"
#include "core/utils/useful_coroutines.h"
#include "engine/motion/cross_fade.h"
#include "ui/loading/loading_screen_service.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {
constexpr float sharePerSecond = 0.3f;
constexpr float fadeSeconds = 0.1f;  // short, because both pictures show the same faces in different places

PicturePtr CurrentLoadingPicture() {
    LoadingScreenService* const screens = LoadingScreenService::Find();
    const PicturePtr screen = screens ? screens->GetCurrentLoadingScreen() : nullptr;
    return screen ? screen : LoadPicture("interface/splash");
}

// A book that loads quickly keeps its first picture.
Task<> ReplaceLater(Ref<Pic> shown, PicturePtr next) {
    co_await Seconds(0.7);
    if (shown) co_await CrossFade(shown, std::move(next), fadeSeconds);
}
}  // namespace

void LoadingWindow::OnCreated() {
    home->Tapped.Connect(this, &LoadingWindow::GoHome);
    SetBackground(nullptr, LoadingBackgroundMode::Default);
    Show(0);
}

void LoadingWindow::SetBackground(PicturePtr picture, LoadingBackgroundMode newMode) {
    using Mode = LoadingBackgroundMode;
    if (mode == Mode::Other || (newMode == Mode::DefaultDynamic && mode == Mode::Preview)) return;
    logo->SetActive(!picture);
    // The first picture of the book replaces the loading screen immediately, so that it doesn't flash up if the book
    // loads quickly.
    const bool isFirst = mode <= Mode::Default;
    mode = picture ? newMode : Mode::Default;
    if (picture && !isFirst) {
        fading = ReplaceLater(*background, picture);
    } else {
        fading.Cancel();
        background->SetPicture(picture ? picture : CurrentLoadingPicture());
        // A cover stays where the player has just seen it. Some loading screens have text at the upper left.
        background->ChangeAppearance().focus = picture ? Vec{0.5f, 0.5f} : Vec{0.15f, 0};
    }
}

void LoadingWindow::SetTargetProgress(float share) {
    target = share;
    if (share <= 0) Show(0);
}

void LoadingWindow::ShowHomeButtonLater() {
    if (std::exchange(isHomeButtonScheduled, true)) return;
    Run(UsefulCoroutines::DoAfterDelay(delayBeforeHomeButton, [this] { home->SetActive(true); }));
}

void LoadingWindow::AddAlternativeButton(const std::string& caption, std::function<void()> onTaken) {
    otherButton->SetActive(true);
    otherButton->SetText(Localization::Translate(caption));
    otherButton->Tapped.Connect(this, [this, onTaken = std::move(onTaken)] {
        otherButton->SetActive(false);
        onTaken();
    });
}

void LoadingWindow::OnUpdate(double seconds) {
    if (shown < target) Show(std::min(target, shown + sharePerSecond * static_cast<float>(seconds)));
}

void LoadingWindow::Show(float share) {
    shown = share;
    const int percent = static_cast<int>(std::ceil(share * 100));
    percentage->SetText(Localization::Translate("TXT_PERCENT", {std::to_string(percent)}));
    bar->SetFilled(share);
}

void LoadingWindow::GoHome() {
    HomePressed.Raise();
    Close();
    ScenesService::Get().LoadMenuScene();
}

}  // namespace Quenvel
