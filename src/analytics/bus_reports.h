#pragma once

#include "engine/events/signal.h"

namespace Quenvel {

// Reports the events that lower modules publish on the event bus.
class BusReports : public Owner {
  public:
    BusReports();
};

}  // namespace Quenvel
