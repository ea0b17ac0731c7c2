#pragma once

#include <string>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Something that a link offers: a pack, or a membership with a present. The store asks the player, as always.
struct LinkOffer {
    std::string product;   // the store's id of a pack
    std::string offering;  // of a membership, with the access that it gives
    std::string access;    // "vip"; all else is premium access
    int diamonds = 0;
    int tickets = 0;
};

class LinkPurchase {
  public:
    // As soon as the first screen stands; the latest of several.
    static void Offer(LinkOffer offer);

  private:
    Task<> BuyWhenReady(LinkOffer offer);
    Task<> waiting;
};

}  // namespace Quenvel
