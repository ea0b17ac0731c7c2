#include "economy/shop/shop_blocks.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/shop.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "economy/ads/ad_button.h"
#include "economy/ads/ads_service.h"
#include "economy/ads/survey_wall_window.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/composed_shop_window.h"
#include "economy/shop/shop_item.h"
#include "economy/shop/shop_lines.h"
#include "economy/shop/shop_premium_access_panel.h"
#include "economy/shop/shop_prices.h"
#include "economy/shop/shop_subscription.h"
#include "economy/shop/shop_top_frame.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Products = std::vector<GameProduct>;
using Detail::As;

// What has no price can't be bought now and is not shown.
std::string PriceOf(const std::string& productId) { return GameServices::Get<ShopService>().GetPriceText(productId); }

// To members, and to players who can become one.
bool IsClubOpen() {
    return SubscriptionService::HasOffer() ||
           GameServices::Get<SubscriptionService>().HasAccess(AccessKind::PremiumAccess);
}

// --- Packs of one currency -------------------------------------------------------------------------------------------

struct PackKind {
    RewardType type;
    const char* picture;
    int pictures;
    Stored<int> CommonData::*lastBought;
    int (*moreValue)(const ShopProduct& line);
    AnalyticsEvent (*pressed)(std::string_view scene, std::string_view amount);
    bool isForMembers = false;
};
const PackKind diamondPacks{RewardType::Diamond,
                            "interface/diamonds_{}",
                            5,
                            &CommonData::diamondMaxPurchaseValue,
                            [](const ShopProduct& line) { return line.moreValue; },
                            events::DiamondsPurchasedPressed};
const PackKind membersPacks = [] {
    PackKind packs = diamondPacks;
    packs.isForMembers = true;
    return packs;
}();
const PackKind ticketPacks{RewardType::Ticket,
                           "interface/tickets_{}",
                           3,
                           &CommonData::ticketMaxPurchaseValue,
                           [](const ShopProduct& line) { return ShopLines::TicketsComparison(line.value); },
                           events::TicketsPurchasedPressed};

Products ShowPacks(ComposedShopWindow& window, Node& place, const std::vector<ShopProduct>& lines,
                   const PackKind& kind) {
    Products products;
    std::vector<ShopItemModel> models;
    const auto buy = [&window, &kind](const GameProduct& pack) {
        auto& memberships = GameServices::Get<SubscriptionService>();
        if (kind.isForMembers && !memberships.HasAccess(AccessKind::PremiumAccess)) {
            memberships.OpenSubscriptionWindow(SubscriptionPlacement::Shop, window.GetWindowPath(), {});
            return;
        }
        const int amount = pack.AmountOf(kind.type);
        window.BuyPack(pack, kind.pressed(ScenesService::Active(), std::to_string(amount)),
                       [&kind, amount] { (UserData::Get().commonData.*kind.lastBought).Set(amount); });
    };
    for (const ShopProduct& line : lines) {
        const std::string price = PriceOf(line.productID);
        if (price.empty() || line.value < 1) continue;
        products.push_back(GameProduct::FromShopProduct(line, kind.type));
        const int picture = std::clamp(line.iconIndex + 1, 1, kind.pictures);
        models.push_back({.product = products.back(),
                          .price = price,
                          .picture = fmt::format(fmt::runtime(kind.picture), picture),
                          .moreValue = kind.moreValue(line),
                          .tag = line.tag,
                          .isBelowMax = line.value < UserData::Get().commonData.*kind.lastBought,
                          .buy = buy});
    }
    As<ShopItemsBlock>(place)->Setup(models);
    return products;
}

Products ShowDiamonds(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    return ShowPacks(window, place, ShopLines::Diamonds(shop), diamondPacks);
}
Products ShowTickets(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    return ShowPacks(window, place, ShopLines::Tickets(shop), ticketPacks);
}

Products ShowMembersPacks(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    if (!IsClubOpen()) {
        place.SetActive(false);
        return {};
    }
    return ShowPacks(window, place,
                     ReorderByMaxPurchase(shop.premiumShop, UserData::Get().commonData.diamondMaxPurchaseValue),
                     membersPacks);
}

// --- Memberships -----------------------------------------------------------------------------------------------------

// The first one that the player has not. Only premium access has a block.
Products ShowSubscription(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    const auto isMissing = [](const SubscriptionProduct& product) {
        return !GameServices::Get<SubscriptionService>().HasAccess(product.Kind());
    };
    const auto offered = std::ranges::find_if(shop.subscription, isMissing);
    if (offered == shop.subscription.end() || offered->Kind() != AccessKind::PremiumAccess ||
        ConnectivityService::IsSubscriptionRestrictedCountry())
        place.SetActive(false);
    else
        As<ShopSubscription>(place)->Setup(*offered, window.GetWindowPath(), window.analyticName);
    return {};
}

// --- What costs nothing but time -------------------------------------------------------------------------------------

// Each yields whether there is anything to get.
struct FreePanel {
    const char* place;
    bool (*show)(ComposedShopWindow& window, Node& panel);
};
const FreePanel freePanels[] = {
    {"adDiamondsPanel",
     [](ComposedShopWindow& window, Node& panel) {
         As<FreeAdPanel>(panel)->Setup(AdRewards::shopDiamonds,
                                       KindOf(RewardType::Diamond).name(AdsService::GetRewardedAdReward()),
                                       window.GetWindowPath());
         return true;
     }},
    {"adTicketsPanel",
     [](ComposedShopWindow& window, Node& panel) {
         As<FreeAdPanel>(panel)->Setup(AdRewards::shopTicket, KindOf(RewardType::Ticket).name(AdRewards::ticketsForAd),
                                       window.GetWindowPath());
         return true;
     }},
    {"premiumAccessPanel",
     [](ComposedShopWindow&, Node& panel) {
         if (!IsClubOpen()) return false;
         As<ShopPremiumAccessPanel>(panel)->Refresh();
         return true;
     }},
    {"offerwallPanel",
     [](ComposedShopWindow&, Node& panel) { return As<OfferwallButtonController>(panel)->IsOffered(); }},
};

Products ShowFreeDiamonds(ComposedShopWindow& window, Node& place, const ShopWindowConfig&) {
    for (const FreePanel& panel : freePanels) {
        Node& at = *place.FindNode(panel.place);
        at.SetActive(panel.show(window, at));
    }
    place.SetActive(true);
    return {};
}

// --- Reading without tickets -----------------------------------------------------------------------------------------

Products ShowUnlimitedReader(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    const std::string price = PriceOf(shop.unlimitedReader.productID);
    place.SetActive(!price.empty() && !UserData::Get().readerData.isUnlimitedReader);
    if (!place.IsActive()) return {};
    const auto buy = [&window](const GameProduct& reading) {
        AnalyticsSender::SendEvent(events::TicketsPurchasedPressed(ScenesService::Active(), "unlimited_reader"));
        window.Buy(reading);
    };
    const auto product = GameProduct::FromShopProduct(shop.unlimitedReader, RewardType::EndlessUnlimitedReader);
    As<ShopItem>(place)->Setup({.product = product, .price = price, .buy = buy});
    return {product};
}

// --- Packs of both, as banners ---------------------------------------------------------------------------------------

void ShowBanner(ComposedShopWindow& window, ShopTopFrameNew& frame, const PackOfferData& pack,
                const GameProduct& product) {
    frame.InitItem(pack, {PriceOf(pack.productId), ShopPrices::OldPriceText(pack)}, [&window, product] {
        window.Buy(product);
        AnalyticsSender::SendEvent(events::TopShopBannerPressed(ScenesService::Active(), product.storeId));
    });
}

Products ShowHotDeal(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    const auto product = GameProduct::FromOneTimeOffer("hot_offer_", shop.hotOffer);
    place.SetActive(!product.rewards.empty() && !PriceOf(product.storeId).empty());
    if (!place.IsActive()) return {};
    ShowBanner(window, *As<ShopTopFrameNew>(place), shop.hotOffer, product);
    return {product};
}

Products ShowOneTimeOffers(ComposedShopWindow& window, Node& place, const ShopWindowConfig& shop) {
    std::vector<PackOfferData> packs = ShopLines::OneTimeOffers(shop);
    std::erase_if(packs, [](const PackOfferData& pack) { return PriceOf(pack.productId).empty(); });
    Products products;
    As<ShopOffersRow>(place)->Show(packs, [&](ShopTopFrameNew& frame, const PackOfferData& pack) {
        frame.SetBackground(pack.type);
        products.push_back(GameProduct::FromOneTimeOffer("pack_", pack));
        products.back().pack = pack.type;
        ShowBanner(window, frame, pack, products.back());
    });
    return products;
}

}  // namespace

const std::vector<ShopBlock>& ShopBlocks() {
    static const std::vector<ShopBlock> blocks{
        {ShopBlockKind::FreeDiamonds, "freediamondsSection", ShowFreeDiamonds},
        {ShopBlockKind::HotDeal, "hotOffer", ShowHotDeal},
        {ShopBlockKind::Diamonds, "diamondsSection", ShowDiamonds},
        {ShopBlockKind::Tickets, "ticketsSection", ShowTickets},
        {ShopBlockKind::OneTimeOffers, "oneTimeOffers", ShowOneTimeOffers},
        {ShopBlockKind::UnlimReader, "unlimReader", ShowUnlimitedReader},
        {ShopBlockKind::PremiumSub, "premiumSubscription", ShowSubscription},
        {ShopBlockKind::PremiumShop, "premiumSection", ShowMembersPacks},
    };
    return blocks;
}

}  // namespace Quenvel
