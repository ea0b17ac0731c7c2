#pragma once

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Reports the events that lower modules publish on the event bus.
class BusReports : public Owner, public Singleton<BusReports> {
  public:
    BusReports();
};

}  // namespace Quenvel
