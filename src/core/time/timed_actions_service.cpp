#include "core/time/timed_actions_service.h"

#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"

namespace Quenvel {

Connection TimedActionsService::AddDateActions(Owner* owner, DateTime when, Action onDue, Action onTick) {
    auto entry = std::make_shared<Entry>();
    entry->onDue = std::move(onDue);
    entry->onTick = std::move(onTick);
    entries[DateTimeUtils::TruncateToSeconds(when)].push_back(entry);
    const Connection connection(entry);
    if (owner) owner->Keep(connection);
    return connection;
}

Connection TimedActionsService::AddDelayActions(Owner* owner, double seconds, Action onDue, Action onTick) {
    return AddDateActions(owner, GameTimeService::Now().PlusSeconds(seconds), std::move(onDue), std::move(onTick));
}

void TimedActionsService::StartLoop() {
    if (!std::exchange(looping, true)) Run(Loop());
}

Task<> TimedActionsService::Loop() {
    for (;;) {
        Pass();
        co_await RealSeconds(1);
    }
}

// Actions may add and end others: those added now wait for the next pass.
void TimedActionsService::Pass() {
    const DateTime now = GameTimeService::Now();
    std::vector<std::shared_ptr<Entry>> due;
    std::vector<std::shared_ptr<Entry>> pending;
    for (auto second = entries.begin(); second != entries.end();) {
        std::erase_if(second->second, [](const auto& entry) { return !entry->connected; });
        std::vector<std::shared_ptr<Entry>>& target = second->first <= now ? due : pending;
        target.insert(target.end(), second->second.begin(), second->second.end());
        second = second->first <= now || second->second.empty() ? entries.erase(second) : std::next(second);
    }
    const auto run = [this](const Entry& entry, const Action& action) {
        if (!entry.connected || !action) return;
        try {
            action();
        } catch (const std::exception& error) {
            Logger::LogError(*this, "a timed action failed: {}", error.what());
        }
    };
    for (const auto& entry : due) run(*entry, entry->onDue);
    for (const auto& entry : pending) run(*entry, entry->onTick);
    try {
        TickEvent.Raise();
    } catch (const std::exception& error) {
        Logger::LogError(*this, "a tick failed: {}", error.what());
    }
}

}  // namespace Quenvel
