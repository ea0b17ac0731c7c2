#include "economy/ads/advertisement_window.h"

#include "analytics/screen_path.h"
#include "engine/motion/tween.h"
#include "engine/view/bars.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

Task<bool> AdvertisementWindow::Play(AdType type) {
    const Promise<bool> watched = WindowsManager::OpenWindow<AdvertisementWindow>(type, GetScreenPath()).watched;
    co_return co_await watched;
}

void AdvertisementWindow::HandleParameters() {
    constexpr float length = 5;  // seconds
    onClosed = [watched = watched] { watched.Set(false); };
    promised->SetActive(parameters == AdType::Rewarded);
    unasked->SetActive(parameters == AdType::Interstitial);
    Animate(*bar, {Property::Filled, 0, 1, length, Ease::Linear}, [this] { Finish(); });
}

void AdvertisementWindow::Finish() {
    watched.Set(true);
    Close();
}

}  // namespace Quenvel
