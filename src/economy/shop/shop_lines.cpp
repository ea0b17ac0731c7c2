#include "economy/shop/shop_lines.h"

#include <algorithm>

#include "userdata/sections/common_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel::ShopLines {

std::vector<ShopProduct> Diamonds(const ShopWindowConfig& shop) {
    const UserData& data = UserData::Get();
    const bool isForFirstPurchase = !data.purchasingData.madePurchase && !shop.firstPurchaseDiamonds.empty() &&
                                    data.shopData.shopOpensCount > shop.firstPurchaseDiamondsShowCount;
    return ReorderByMaxPurchase(isForFirstPurchase ? shop.firstPurchaseDiamonds : shop.diamonds,
                                data.commonData.diamondMaxPurchaseValue);
}

std::vector<ShopProduct> Tickets(const ShopWindowConfig& shop) {
    const UserData& data = UserData::Get();
    if (data.readerData.isUnlimitedReader) return {};
    return ReorderByMaxPurchase(shop.tickets, data.commonData.ticketMaxPurchaseValue);
}

std::vector<PackOfferData> OneTimeOffers(const ShopWindowConfig& shop) {
    std::vector<PackOfferData> left = shop.oneTimeOffers;
    std::erase_if(left, [](const PackOfferData& offer) {
        const ShopDataProgress* const progress = UserData::Get().shopData.shopDatas.Find(offer.type);
        return progress && progress->purchase > 0;
    });
    return left;
}

int MoreValueOfTickets(int amount) {
    return amount < 20 ? 0 : amount < 50 ? 50 : amount < 125 ? 100 : amount < 300 ? 150 : 200;
}

}  // namespace Quenvel::ShopLines
