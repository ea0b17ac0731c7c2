#include "core/services/game_services.h"

namespace Quenvel {

namespace {

struct Entry {
    std::unique_ptr<GameService> service;
    void (*forget)();
};
std::vector<Entry> entries;

}  // namespace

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
    for (const Entry& entry : entries) all.push_back(entry.service.get());
    return all;
}

bool GameServices::IsNew(const GameService* known, const std::type_info& type) {
    if (known) spdlog::error("Trying to create second service instance type of {}", TypeName(type));
    return !known;
}

void GameServices::Keep(std::unique_ptr<GameService> service, void (*forget)()) {
    entries.push_back({std::move(service), forget});
}

void GameServices::Remove(const GameService* service) {
    const auto entry = std::ranges::find(entries, service, [](const Entry& one) { return one.service.get(); });
    if (entry == entries.end()) return;
    const Entry removed = std::move(*entry);
    entries.erase(entry);
    removed.service->End();
    removed.forget();
}

// Ends all services before it destroys the first one, because a service may use another one while it ends.
void GameServices::Reset() {
    std::vector<Entry> ended;
    while (!entries.empty()) {
        ended.push_back(std::move(entries.back()));
        entries.pop_back();
        ended.back().service->End();
    }
    for (Entry& entry : ended) {
        entry.forget();
        entry.service.reset();
    }
}

}  // namespace Quenvel
