#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "core/services/game_services.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// Calls when a moment of game time has come, and every second until then.
//     actions->AddDelayActions(this, 30 * 60, [this] { GrantTicket(); }, [this] { ShowRest(); });
class TimedActionsService : public GameService {
  public:
    using Action = std::function<void()>;

    // Moments count in whole seconds; one that is past is due in the next pass. Either action may be empty. Both end
    // with their owner, or when the connection is ended.
    Connection AddDateActions(Owner* owner, DateTime when, Action onDue, Action onTick = {});
    Connection AddDelayActions(Owner* owner, double seconds, Action onDue, Action onTick = {});

    // Once a second of real time, after the timed actions.
    Signal<> TickEvent;

    void StartLoop();

  private:
    struct Entry : Detail::SlotBase {
        Action onDue;
        Action onTick;
    };
    Task<> Loop();
    void Pass();
    void Dispose() override { entries.clear(); }

    std::map<DateTime, std::vector<std::shared_ptr<Entry>>> entries;
    bool looping = false;
};

}  // namespace Quenvel
