#pragma once

#include "core/services/game_services.h"
#include "economy/memberships/cross_sale_vip_window_v2.h"
#include "engine/current.h"

namespace Quenvel {

// Occasionally offers the VIP pass to a player who is about to buy a pack of diamonds.
class CrossSaleService : public GameService, public Current<CrossSaleService> {
  public:
    using Continue = std::function<void(const CrossSaleContinuationData&)>;
    // Calls `continuePurchase` once: immediately if nothing is offered, or when the offer has closed.
    static void ShowCrossSale(const std::string& productId, int diamondsAmount, Continue continuePurchase,
                              bool isInShop);
};

}  // namespace Quenvel
