#pragma once

#include "core/services/game_services.h"

namespace Quenvel {

// Shows the first offer that is due. None is yet.
class OffersWaterfallService : public GameService {
  public:
    void RestartWaterfall() {}
};

}  // namespace Quenvel
