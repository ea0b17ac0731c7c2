#pragma once

#include "engine/events/signal.h"

namespace Quenvel {

// Reports what the floors below analytics tell over the event bus.
class BusReports : public Owner {
  public:
    BusReports();
};

}  // namespace Quenvel
