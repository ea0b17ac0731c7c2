#pragma once

#include <string>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// An offer in a link: a pack, or a membership with a reward. The player still confirms the purchase in the store.
struct LinkOffer {
    std::string product;   // the store's ID of a pack
    std::string offering;  // the ID of a membership, if it isn't a pack
    std::string access;    // required for a membership; its package decides which access it gives
    int diamonds = 0;
    int tickets = 0;
};

class LinkPurchase {
  public:
    // Starts the purchase as soon as the first screen is open. A new offer replaces one that is still pending.
    static void Offer(LinkOffer offer);

  private:
    Task<> BuyWhenReady(LinkOffer offer);
    Task<> pending;
};

}  // namespace Quenvel
