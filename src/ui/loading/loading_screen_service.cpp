#include "ui/loading/loading_screen_service.h"

#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double secondsBetweenChanges = 5;

using Loader = std::function<Task<PicturePtr>(std::string key)>;
Task<PicturePtr> LoadScreen(std::string key, const Loader& loadLocalized) {
    if (loadLocalized) {
        if (PicturePtr picture = co_await loadLocalized(key)) co_return picture;
    }
    const std::string shipped = "interface/" + key;
    co_return PictureExists(shipped) ? LoadPicture(shipped) : nullptr;
}

}  // namespace

Task<bool> LoadingScreenService::Start() {
    if (RemoteConfigProvider::IsEnabled(keys::EnableNewLoadingScreens)) {
        loading = LoadScreens();
        GameManager::Get().LanguageChanged.Connect(this, [this] { loading = LoadScreens(); });
    }
    co_return true;
}

// Keeps the configured order and leaves out pictures that fail to load.
Task<> LoadingScreenService::LoadScreens() {
    screens.clear();
    std::vector<Task<PicturePtr>> pending;
    for (const std::string& key :
         RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::NewLoadingScreensData))
        pending.push_back(LoadScreen(key, loadLocalized));
    for (Task<PicturePtr>& task : pending) try {
            if (PicturePtr screen = co_await task) screens.push_back(std::move(screen));
        } catch (const std::exception& error) {
            Logger::LogError(*this, "a loading screen failed: {}", error.what());
        }
}

PicturePtr LoadingScreenService::GetCurrentLoadingScreen() {
    const int count = static_cast<int>(screens.size());
    int index = LocalSettings::currentLoadingScreenIndex.Get();
    if (index >= count || count == 0) return nullptr;
    const DateTime now = GameTimeService::Now();
    if (index < 0 || DateTimeUtils::SecondsBetween(lastChange, now) > secondsBetweenChanges) {
        index = (std::max(index, -1) + 1) % count;
        LocalSettings::currentLoadingScreenIndex.Set(index);
        lastChange = now;
    }
    return screens[static_cast<std::size_t>(index)];
}

}  // namespace Quenvel
