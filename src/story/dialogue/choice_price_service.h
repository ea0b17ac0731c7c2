#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// Adjusts the prices of answers and items to the player. All segments currently pay the price in the script.
class ChoicePriceService : public GameService, public Current<ChoicePriceService> {
  public:
    static int AdjustPrice(int price) { return price; }

    // The player must always be able to continue. If a faulty script has no free offer, returns the cheapest one, which
    // the caller makes free. Otherwise returns nullptr.
    template <class Offer, class Price>
    static Offer* FindOfferToMakeFree(std::vector<Offer>& offers, const Price& price) {
        const auto cheapest = std::ranges::min_element(offers, {}, price);
        return cheapest == offers.end() || std::invoke(price, *cheapest) < 1 ? nullptr : &*cheapest;
    }

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
