#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// Runs actions at a moment of game time, and every second until then.
//     actions->AddDelayActions(this, 30 * 60, [this] { GrantTicket(); }, [this] { ShowRest(); });
class TimedActionsService : public GameService, public Current<TimedActionsService> {
  public:
    using Action = std::function<void()>;

    // Moments are rounded down to whole seconds. A moment in the past is due in the next pass. Either action may be
    // empty. Both are removed when their owner is destroyed or the connection is disconnected.
    Connection AddDateActions(Owner* owner, DateTime when, Action onDue, Action onTick = {});
    Connection AddDelayActions(Owner* owner, double seconds, Action onDue, Action onTick = {});

    // Raised every second of real time, after the timed actions.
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
