#pragma once

#include <string>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// A pack or a membership that a link sells. Anybody can write a link, so the shop decides what the player gets. The
// player still confirms the purchase in the store.
struct LinkOffer {
    std::string product;   // the store's ID of a pack
    std::string offering;  // the ID of a membership, if it isn't a pack
    std::string access;    // required for a membership; its package decides which access it gives
};

class LinkPurchase : public Singleton<LinkPurchase> {
  public:
    // Starts the purchase as soon as the first screen is open. A new offer replaces one that is still pending.
    static void Offer(LinkOffer offer);

  private:
    Task<> BuyWhenReady(LinkOffer offer);
    Task<> pending;
};

}  // namespace Quenvel
