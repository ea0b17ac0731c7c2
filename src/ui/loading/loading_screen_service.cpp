#include "ui/loading/loading_screen_service.h"

#include "core/config/remote_config_provider.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double secondsBetweenChanges = 5;

Task<PicturePtr> LoadOwn(std::string key) { co_return LoadPicture("interface/" + key); }

}  // namespace

Task<bool> LoadingScreenService::Start() {
    if (RemoteConfigProvider::IsEnabled(keys::EnableNewLoadingScreens)) Run(LoadScreens());
    co_return true;
}

// In their order, without those that cannot be had.
Task<> LoadingScreenService::LoadScreens() {
    std::vector<Task<PicturePtr>> loading;
    for (const std::string& key :
         RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::NewLoadingScreensData))
        loading.push_back(loadLocalized ? loadLocalized(key) : LoadOwn(key));
    for (Task<PicturePtr>& one : loading) try {
            const PicturePtr screen = co_await one;
            if (screen) screens.push_back(screen);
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
