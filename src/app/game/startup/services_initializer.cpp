#include "app/game/startup/services_initializer.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/network/connectivity_service.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr double watchdogSeconds = 30;

Task<> ReportLateServices(std::string stage) {
    co_await RealSeconds(watchdogSeconds);
    std::vector<std::string> late;
    for (const GameService* const service : GameServices::All())
        if (!service->HasStarted()) late.push_back(ShortTypeName(typeid(*service)));
    const std::string names = fmt::format("{}", fmt::join(late, ", "));
    EventsManager::Get().Publish(ServicesInitTimeoutEvent{names});
    spdlog::error("The {} stage of the start has not ended after {} s; services not started: {}", stage,
                  watchdogSeconds, names);
}

// Where testers can delay the next start, to test the watchdog.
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
    watchdog.Run(ReportLateServices(name));
    try {
        co_return co_await work;
    } catch (const std::exception& error) {
        spdlog::error("The {} stage of the start failed: {}", name, error.what());
        co_return false;
    }
}

Task<bool> ServicesInitializer::MakeServices() {
    bool isRegionKnown = false;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        // Services that depend on the player's region need it in their constructors.
        if (rows[i].start == ServiceStart::WithOthers && !std::exchange(isRegionKnown, true)) {
            co_await ConnectivityService::WaitForAddressLookup();
        }
        if (i == services.size()) services.push_back(&rows[i].add());
        if (rows[i].start != ServiceStart::First) continue;
        if (i > 0) co_await TesterDelay(StartupDelayPoint::BeforeCloudPlatformService);  // the first one is the clock
        if (!co_await services[i]->EnsureStarted()) co_return false;
    }
    co_await TesterDelay(StartupDelayPoint::BeforeOtherServices);
    co_return true;
}

Task<bool> ServicesInitializer::StartServices() {
    for (std::size_t i = 0; i < rows.size(); ++i)
        if (rows[i].start == ServiceStart::BeforeOthers && !co_await services[i]->EnsureStarted()) co_return false;
    std::vector<Task<bool>> starts;
    for (GameService* const service : GameServices::All()) starts.push_back(service->EnsureStarted());
    const std::vector<bool> results = co_await All(std::move(starts));
    co_return std::ranges::find(results, false) == results.end();
}

}  // namespace Quenvel
