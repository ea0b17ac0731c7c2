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

// What is on sale for money: the lines of the shop as they are configured, and the products that they become.
namespace Quenvel {

// --- As configured ---------------------------------------------------------------------------------------------------

enum class ShopItemTag { None, FirstPurchase, Popular, BestValue };
BOOST_DESCRIBE_ENUM(ShopItemTag, None, FirstPurchase, Popular, BestValue)

// A pack of one currency.
struct ShopProduct {
    std::string productID;
    int value = 0;
    int moreValue = 0;  // percent more than the smallest pack gives for the money
    int iconIndex = 0;
    ShopItemTag tag = ShopItemTag::None;
};
BOOST_DESCRIBE_STRUCT(ShopProduct, (), (productID, value, moreValue, iconIndex, tag))

// A pack that is offered for a while, or once.
struct PackOfferData {
    std::string productId;
    std::string oldPrice;
    int diamondAmount = 0;
    int ticketsAmount = 0;
    ShopPackKind type = ShopPackKind::LovelyPack;
};
BOOST_DESCRIBE_STRUCT(PackOfferData, (), (productId, oldPrice, diamondAmount, ticketsAmount, type))

// A membership that the shop offers.
struct SubscriptionProduct {
    std::string productID;
    std::string type;  // "VipPass"; all else is premium access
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

// All that the shop shows, under the key `ComposedShopWindowData`.
struct ShopWindowConfig {
    std::vector<std::string> orders;
    std::vector<ShopBlockKind> Orders() const;  // an unknown text keeps its place as `None`
    static ShopBlockKind ParseBlockKind(std::string_view text);

    int firstPurchaseDiamondsShowCount = 0;
    std::vector<ShopProduct> firstPurchaseDiamonds;
    std::vector<ShopProduct> diamonds;
    std::vector<ShopProduct> tickets;
    std::vector<SubscriptionProduct> subscription;
    std::vector<PackOfferData> oneTimeOffers;
    std::vector<PackOfferData> oneTimeOffersList;
    std::vector<ShopProduct> premiumShop;
    LimitedOffersConfig limitedOffers;
    PackOfferData hotOffer;
    ShopProduct unlimitedReader;
};
BOOST_DESCRIBE_STRUCT(ShopWindowConfig, (),
                      (orders, firstPurchaseDiamondsShowCount, firstPurchaseDiamonds, diamonds, tickets, subscription,
                       oneTimeOffers, oneTimeOffersList, premiumShop, limitedOffers, hotOffer, unlimitedReader))

// The packs from the largest that is no larger than the last one bought, then the smaller ones, downwards.
std::vector<ShopProduct> ReorderByMaxPurchase(std::vector<ShopProduct> lines, int maxPurchaseValue);

// --- As sold ---------------------------------------------------------------------------------------------------------

// Where a pack was bought that a better one may follow.
enum class UpsellPlace { None, Shop, PerUnit };

struct GameProduct {
    GameProduct() = default;
    GameProduct(std::string_view itsStoreId, std::string itsAnalyticsName, std::vector<Reward> itsRewards);
    // Its name in reports ends with what it brings, such as "pack_700d105t".
    static GameProduct Create(std::string analyticsName, std::string_view storeId, std::vector<Reward> rewards);
    static GameProduct CreateCurrencyPack(std::string analyticsName, std::string_view storeId, int diamonds,
                                          int tickets);
    static GameProduct FromShopProduct(const ShopProduct& line, RewardType type);
    static GameProduct FromOneTimeOffer(std::string analyticsName, const PackOfferData& offer);

    int AmountOf(RewardType type) const;
    AnalyticsProduct ForReports() const;

    std::string guid;  // of this very object and its copies
    std::string analyticsName;
    std::string storeId;  // small letters
    std::vector<Reward> rewards;
    bool x2 = false;
    int spriteIndex = 0;
    int moreValue = 0;
    std::string placement;             // where it stood on the screen, for reports
    std::optional<ShopPackKind> pack;  // counted when it is bought

    static std::string JsonKey(std::string_view member) {
        return member == "placement" ? "Placement" : std::string(member);
    }
};
BOOST_DESCRIBE_STRUCT(GameProduct, (), (guid, analyticsName, storeId, rewards, x2, spriteIndex, moreValue, placement))

// What the shop's own line with this id brings; none: the shop has no such line.
std::optional<GameProduct> FindInShop(std::string_view storeId);

// What a payment counts for, whatever it was in the player's currency; 0: nobody has said it.
double PriceInReports(const std::string& productId);

// All that is on sale, in small letters. The store knows the prices.
std::vector<std::string> ProductIds();

}  // namespace Quenvel
