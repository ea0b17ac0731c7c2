#pragma once

#include <optional>

#include "economy/rewards/products.h"

// What a price may be compared with: only what the shop really asks.
namespace Quenvel::ShopPrices {

// What this player would pay now for the same amounts in packs of their own, or in one of them taken twice. None when
// there are no such packs.
std::optional<double> AskedSeparately(int diamonds, int tickets);

// The price to strike beside that of a pack: its configured multiple, when the shop asks that separately; else empty.
std::string OldPriceText(const PackOfferData& pack);

}  // namespace Quenvel::ShopPrices
