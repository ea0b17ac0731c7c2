#pragma once

#include <vector>

#include "economy/rewards/products.h"

// The packs that the shop shows to this player, in the order of the screen.
namespace Quenvel::ShopLines {

// Players who haven't paid yet see special packs for a first purchase after a few visits.
std::vector<ShopProduct> Diamonds(const ShopWindowConfig& shop);
// Empty for players who have bought reading without tickets.
std::vector<ShopProduct> Tickets(const ShopWindowConfig& shop);
// The offers that the player hasn't bought yet.
std::vector<PackOfferData> OneTimeOffers(const ShopWindowConfig& shop);

// How many percent more than the smallest pack a pack of tickets gives for the same money. 0 if no comparison is shown.
int MoreValueOfTickets(int amount);

}  // namespace Quenvel::ShopLines
