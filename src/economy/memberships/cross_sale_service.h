#pragma once

#include "core/services/game_services.h"
#include "economy/memberships/cross_sale_vip_window_v2.h"

namespace Quenvel {

// Now and then the season ticket is offered to a player who is about to buy a pack of diamonds.
class CrossSaleService : public GameService {
  public:
    using Continue = std::function<void(const CrossSaleContinuationData&)>;
    // `goOn` is called once: at once when nothing is offered, else when the offer has closed.
    static void ShowCrossSale(const std::string& productId, int diamondsAmount, Continue goOn, bool isInShop);
};

}  // namespace Quenvel
