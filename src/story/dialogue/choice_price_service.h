#pragma once

#include "core/services/game_services.h"

namespace Quenvel {

// What answers and things cost this player. Every segment pays what the story says.
class ChoicePriceService : public GameService {
  public:
    static int AdjustPrice(int price) { return price; }

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
