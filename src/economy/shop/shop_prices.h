#pragma once

#include <optional>

#include "economy/rewards/products.h"

// Prices for comparisons: only what the shop really charges.
namespace Quenvel::ShopPrices {

// Returns what this player would pay now for the same amounts in separate packs, or in one pack bought twice. nullopt
// if there are no such packs.
std::optional<double> PriceInSeparatePacks(int diamonds, int tickets);

// Returns the struck-out price of a pack: the configured multiple of its price, if the shop really charges that for the
// contents. Otherwise, returns an empty text.
std::string OldPriceText(const PackOfferData& pack);

}  // namespace Quenvel::ShopPrices
