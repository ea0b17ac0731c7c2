#include "economy/shop/shop_prices.h"

#include <cmath>

#include "core/config/remote_config_provider.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_lines.h"
#include "engine/text/strings.h"

namespace Quenvel::ShopPrices {

namespace {

ShopService& Store() { return ShopService::Get(); }

// Returns the price of a pack with exactly this amount, or twice the price of a pack with half of it.
std::optional<double> PriceOf(const std::vector<ShopProduct>& lines, int amount) {
    if (amount == 0) return 0;
    for (const int factor : {1, 2})
        for (const ShopProduct& line : lines)
            if (const double price = Store().GetPriceValue(line.productID); price > 0 && line.value * factor == amount)
                return factor * price;
    return std::nullopt;
}

}  // namespace

std::optional<double> PriceInSeparatePacks(int diamonds, int tickets) {
    const auto shop = RemoteConfigProvider::GetOrDefault<ShopWindowConfig>(keys::ComposedShopWindowData);
    const auto forDiamonds = PriceOf(ShopLines::Diamonds(shop), diamonds);
    const auto forTickets = PriceOf(ShopLines::Tickets(shop), tickets);
    if (!forDiamonds || !forTickets) return std::nullopt;
    return *forDiamonds + *forTickets;
}

std::string OldPriceText(const PackOfferData& pack) {
    const auto factor = ParseDouble(pack.oldPrice);
    const auto regularPrice = PriceInSeparatePacks(pack.diamondAmount, pack.ticketsAmount);
    if (!factor || !regularPrice) return "";
    const double multiple = std::trunc(*factor * Store().GetPriceValue(pack.productId)) + 0.98;
    return std::abs(multiple - *regularPrice) < 0.005 ? Store().FormatPrice(pack.productId, multiple) : "";
}

}  // namespace Quenvel::ShopPrices
