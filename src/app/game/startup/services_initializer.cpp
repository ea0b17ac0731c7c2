#include "app/game/startup/services_initializer.h"

#include "core/events/game_events.h"
#include "core/game_core.h"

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
    for (const ServiceRow& row : rows) {
        GameService& service = row.add();
        if (row.start != ServiceStart::First) continue;
        Task<bool> start = service.EnsureStarted();
        if (!co_await start) co_return false;
    }
    co_return true;
}

Task<bool> ServicesInitializer::StartServices() {
    for (const ServiceRow& row : rows) {
        if (row.start != ServiceStart::BeforeOthers) continue;
        Task<bool> start = row.add().EnsureStarted();
        if (!co_await start) co_return false;
    }
    std::vector<Task<bool>> starts;
    for (GameService* const service : GameServices::All()) starts.push_back(service->EnsureStarted());
    Task<std::vector<bool>> all = All(std::move(starts));
    const std::vector<bool> results = co_await all;
    co_return std::ranges::find(results, false) == results.end();
}

}  // namespace Quenvel
