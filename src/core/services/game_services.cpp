#include "core/services/game_services.h"

namespace Quenvel {

static std::vector<std::unique_ptr<GameService>> services;

GameService::GameService() = default;
GameService::~GameService() = default;

Task<bool> GameService::Start() { co_return true; }

Task<bool> GameService::EnsureStarted() {
    if (hasStarted) co_return true;
    co_return co_await starting.Join({}, [this] { return RunStart(); });
}

Task<bool> GameService::RunStart() {
    try {
        hasStarted = co_await Start();
        if (hasStarted)
            Logger::Log(*this, "started");
        else
            Logger::LogError(*this, "starting failed");
    } catch (const std::exception& error) {
        Logger::LogError(*this, "starting failed: {}", error.what());
    }
    co_return hasStarted;
}

void GameService::End() {
    hasStarted = false;
    starting.End();
    ownRoutines.CancelAll();
    DisconnectAll();
    try {
        Dispose();
    } catch (const std::exception& error) {
        Logger::LogError(*this, "ending failed: {}", error.what());
    }
}

std::vector<GameService*> GameServices::All() {
    std::vector<GameService*> all;
    for (const auto& service : services) all.push_back(service.get());
    return all;
}

void GameServices::Keep(std::unique_ptr<GameService> service) { services.push_back(std::move(service)); }

void GameServices::Remove(const GameService* service) {
    const auto found = std::ranges::find(services, service, &std::unique_ptr<GameService>::get);
    if (found == services.end()) return;
    const std::unique_ptr<GameService> removed = std::move(*found);
    services.erase(found);
    removed->End();
}

// Ends all services before it destroys the first one, because a service may use another one while it ends.
void GameServices::Reset() {
    std::vector<std::unique_ptr<GameService>> ended;
    while (!services.empty()) {
        ended.push_back(std::move(services.back()));
        services.pop_back();
        ended.back()->End();
    }
    for (auto& service : ended) service.reset();
}

}  // namespace Quenvel
