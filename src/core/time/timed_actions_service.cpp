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

// Actions may add and remove others. New actions wait for the next pass.
void TimedActionsService::Pass() {
    const DateTime now = GameTimeService::Now();
    std::vector<std::shared_ptr<Entry>> due;
    std::vector<std::shared_ptr<Entry>> pending;
    for (auto moment = entries.begin(); moment != entries.end();) {
        std::erase_if(moment->second, [](const auto& entry) { return !entry->connected; });
        std::vector<std::shared_ptr<Entry>>& target = moment->first <= now ? due : pending;
        target.insert(target.end(), moment->second.begin(), moment->second.end());
        moment = moment->first <= now || moment->second.empty() ? entries.erase(moment) : std::next(moment);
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
