#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "analytics/events/purchases.h"
#include "economy/rewards/access_kind.h"
#include "platform/store_client.h"
#include "userdata/sections/reward.h"
#include "userdata/sections/shop_data.h"

// Everything that the game sells for money: the entries of the shop as configured, and the products made from them.
namespace Quenvel {

// --- Configuration ---------------------------------------------------------------------------------------------------

enum class ShopItemTag { None, FirstPurchase, Popular, BestValue };
BOOST_DESCRIBE_ENUM(ShopItemTag, None, FirstPurchase, Popular, BestValue)

// A pack of one currency.
struct ShopProduct {
    std::string productID;
    int value = 0;
    int moreValue = 0;  // in percent, compared with the smallest pack at the same price
    int iconIndex = 0;
    ShopItemTag tag = ShopItemTag::None;
};
BOOST_DESCRIBE_STRUCT(ShopProduct, (), (productID, value, moreValue, iconIndex, tag))

// A pack that is on offer for a limited time, or only once.
struct PackOfferData {
    std::string productId;
    std::string oldPrice;  // the struck-out price as a multiple of the current one, such as "1.5"
    int diamondAmount = 0;
    int ticketsAmount = 0;
    ShopPackKind type = ShopPackKind::LovelyPack;
};
BOOST_DESCRIBE_STRUCT(PackOfferData, (), (productId, oldPrice, diamondAmount, ticketsAmount, type))

// A membership in the shop.
struct SubscriptionProduct {
    std::string productID;
    std::string type;  // "VipPass"; any other text means premium access
    int diamonds = 0;
    AccessKind Kind() const { return type == "VipPass" ? AccessKind::VipPass : AccessKind::PremiumAccess; }
};
BOOST_DESCRIBE_STRUCT(SubscriptionProduct, (), (productID, type, diamonds))

struct LimitedOfferSlot {
    PackOfferData offer;
    int coolDownMin = 0;
    int showTimeMin = 0;
};
BOOST_DESCRIBE_STRUCT(LimitedOfferSlot, (), (offer, coolDownMin, showTimeMin))
struct LimitedOffersConfig {
    std::map<float, LimitedOfferSlot> offers;
};
BOOST_DESCRIBE_STRUCT(LimitedOffersConfig, (), (offers))

enum class ShopBlockKind {
    None = -1,
    Diamonds,
    Tickets,
    FreeDiamonds,
    UnlimReader,
    LimitedOffer,
    PremiumSub,
    OneTimeOffers,
    PremiumShop,
    HotDeal,
    OffersList
};

// The content of the shop window, from the remote key `ComposedShopWindowData`.
struct ShopWindowConfig {
    std::vector<std::string> orders;
    std::vector<ShopBlockKind> Orders() const;  // unknown names become `None`
    static ShopBlockKind ParseBlockKind(std::string_view text);

    int firstPurchaseDiamondsShowCount = 0;
    std::vector<ShopProduct> firstPurchaseDiamonds;
    std::vector<ShopProduct> diamonds;
    std::vector<ShopProduct> tickets;
    std::vector<SubscriptionProduct> subscription;
    std::vector<PackOfferData> oneTimeOffers;
    std::vector<PackOfferData> oneTimeOffersList;  // not used
    std::vector<ShopProduct> premiumShop;
    LimitedOffersConfig limitedOffers;  // not used
    PackOfferData hotOffer;
    ShopProduct unlimitedReader;
};
BOOST_DESCRIBE_STRUCT(ShopWindowConfig, (),
                      (orders, firstPurchaseDiamondsShowCount, firstPurchaseDiamonds, diamonds, tickets, subscription,
                       oneTimeOffers, oneTimeOffersList, premiumShop, limitedOffers, hotOffer, unlimitedReader))

// Reorders packs that are sorted by size: the largest one within `maxPurchaseValue` comes first, then the larger ones,
// then the smaller ones in descending order.
std::vector<ShopProduct> ReorderByMaxPurchase(std::vector<ShopProduct> lines, int maxPurchaseValue);

// --- Products --------------------------------------------------------------------------------------------------------

// 0 if the rewards contain none of this type.
int AmountOf(const std::vector<Reward>& rewards, RewardType type);

// The window in which the player bought a pack, if that can trigger an upsell.
enum class UpsellPlace { None, Shop, PerUnit };

struct GameProduct {
    GameProduct() = default;
    GameProduct(std::string_view id, std::string name, std::vector<Reward> contents);
    // Appends the contents to the analytics name, as in "pack_700d105t".
    static GameProduct Create(std::string analyticsName, std::string_view storeId, std::vector<Reward> rewards);
    static GameProduct CreateCurrencyPack(std::string analyticsName, std::string_view storeId, int diamonds,
                                          int tickets);
    static GameProduct FromShopProduct(const ShopProduct& line, RewardType type);
    static GameProduct FromOneTimeOffer(std::string analyticsName, const PackOfferData& offer);

    int AmountOf(RewardType type) const { return Quenvel::AmountOf(rewards, type); }
    AnalyticsProduct ForReports() const;

    std::string guid;  // shared by all copies of this object
    std::string analyticsName;
    std::string storeId;  // in lower case
    std::vector<Reward> rewards;
    bool x2 = false;
    int spriteIndex = 0;
    int moreValue = 0;
    std::string placement;             // position on the screen, for analytics
    std::optional<ShopPackKind> pack;  // set if purchases of this pack are counted

    static std::string JsonKey(std::string_view member) {
        return member == "placement" ? "Placement" : std::string(member);
    }
};
BOOST_DESCRIBE_STRUCT(GameProduct, (), (guid, analyticsName, storeId, rewards, x2, spriteIndex, moreValue, placement))

// Returns the product that the shop itself sells under this ID, or nullopt.
std::optional<GameProduct> FindShopProduct(std::string_view storeId);

// The configured price that analytics and segmentation use, whatever the player's currency. 0 if none is configured.
double AnalyticsPrice(const std::string& productId);

// The IDs of all products on sale, in lower case. Their prices come from the store.
std::vector<std::string> ProductIds();

}  // namespace Quenvel
