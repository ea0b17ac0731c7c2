#pragma once

#include <vector>

#include "economy/rewards/products.h"

// What the shop shows to this player, in the order of the screen.
namespace Quenvel::ShopLines {

// Players who have not paid yet see packs for a first purchase after some visits.
std::vector<ShopProduct> Diamonds(const ShopWindowConfig& shop);
std::vector<ShopProduct> Tickets(const ShopWindowConfig& shop);
// Those that the player has not bought yet.
std::vector<PackOfferData> OneTimeOffers(const ShopWindowConfig& shop);

// How many percent more than the smallest one a pack of tickets gives for the money; 0: nothing is said.
int TicketsComparison(int amount);

}  // namespace Quenvel::ShopLines
