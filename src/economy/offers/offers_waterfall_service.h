#pragma once

#include "core/services/game_services.h"

namespace Quenvel {

// What is offered to a player who lacks diamonds. As yet that is the shop.
class OffersWaterfallService : public GameService {
  public:
    OffersWaterfallService();
    void RestartWaterfall();
};

}  // namespace Quenvel
