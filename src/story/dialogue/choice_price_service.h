#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "core/services/game_services.h"

namespace Quenvel {

// What answers and things cost this player. Every segment pays what the story says.
class ChoicePriceService : public GameService {
  public:
    static int AdjustPrice(int price) { return price; }

    // Nothing may hold a reader: where a damaged story has lost all that costs nothing, the cheapest has to. None when
    // something is free anyway.
    template <class Offer, class Price>
    static Offer* FindOnlyWayOn(std::vector<Offer>& offers, const Price& price) {
        const auto cheapest = std::ranges::min_element(offers, {}, price);
        return cheapest == offers.end() || std::invoke(price, *cheapest) < 1 ? nullptr : &*cheapest;
    }

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
