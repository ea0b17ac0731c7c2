#include "app/game/startup/services_initializer.h"

#include "core/events/game_events.h"
#include "core/game_core.h"
#include "core/network/connectivity_service.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double watchdogSeconds = 30;

Task<> Watch(std::string stage) {
    co_await RealSeconds(watchdogSeconds);
    std::vector<std::string> late;
    for (const GameService* const service : GameServices::All())
        if (!service->Started()) late.push_back(ShortTypeName(typeid(*service)));
    const std::string names = fmt::format("{}", fmt::join(late, ", "));
    GameCore::Events().Publish(ServicesInitTimeoutEvent{names});
    spdlog::error("The {} stage of the start has not ended; not started: {}", stage, names);
}

// Where a tester may have the start hang once, to see the watchdog bark.
enum class StartupDelayPoint { None, BeforeCloudPlatformService, BeforeOtherServices };

Task<> TesterDelay(StartupDelayPoint point) {
    if (!LocalSettings::ThisRun().isTester || LocalSettings::cheatNextLoading.Get() != static_cast<int>(point))
        co_return;
    co_await RealSeconds(watchdogSeconds + 1);
    LocalSettings::cheatNextLoading.Set(static_cast<int>(StartupDelayPoint::None));
}

}  // namespace

Task<bool> ServicesInitializer::StartFirstStage() { return RunStage("first", MakeServices()); }
Task<bool> ServicesInitializer::StartSecondStage() { return RunStage("second", StartServices()); }

Task<bool> ServicesInitializer::RunStage(std::string name, Task<bool> work) {
    Tasks watchdog;  // ends with the stage
    watchdog.Run(Watch(name));
    try {
        co_return co_await work;
    } catch (const std::exception& error) {
        spdlog::error("The {} stage of the start failed: {}", name, error.what());
        co_return false;
    }
}

Task<bool> ServicesInitializer::MakeServices() {
    leaders.clear();
    bool knowsPlace = false;
    for (const ServiceRow& row : rows) {
        // Services that depend on the player's region ask for it while they are made.
        if (row.start == ServiceStart::WithOthers && !std::exchange(knowsPlace, true)) {
            co_await ConnectivityService::AddressLookedUp();
        }
        GameService& service = row.add();
        if (row.start == ServiceStart::BeforeOthers) leaders.push_back(&service);
        if (row.start != ServiceStart::First) continue;
        co_await TesterDelay(StartupDelayPoint::BeforeCloudPlatformService);
        if (!co_await service.EnsureStarted()) co_return false;
    }
    co_await TesterDelay(StartupDelayPoint::BeforeOtherServices);
    co_return true;
}

Task<bool> ServicesInitializer::StartServices() {
    for (GameService* const leader : leaders) {
        if (!co_await leader->EnsureStarted()) co_return false;
    }
    std::vector<Task<bool>> starts;
    for (GameService* const service : GameServices::All()) starts.push_back(service->EnsureStarted());
    const std::vector<bool> results = co_await All(std::move(starts));
    co_return std::ranges::find(results, false) == results.end();
}

}  // namespace Quenvel
