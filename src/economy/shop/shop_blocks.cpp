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

// Returns an empty text if the product can't be bought at the moment. Such products aren't shown.
std::string PriceOf(const std::string& productId) { return ShopService::Get().GetPriceText(productId); }

// Returns whether the player is a premium member or can become one.
bool IsMemberOrEligible() {
    const SubscriptionService& memberships = SubscriptionService::Get();
    return memberships.HasAccess(AccessKind::PremiumAccess) || !memberships.GetOfferedKey().empty();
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
                           [](const ShopProduct& line) { return ShopLines::MoreValueOfTickets(line.value); },
                           events::TicketsPurchasedPressed};

Products ShowPacks(ComposedShopWindow& window, Node& section, const std::vector<ShopProduct>& lines,
                   const PackKind& kind) {
    Products products;
    std::vector<ShopItemModel> models;
    const auto buy = [&window, &kind](const GameProduct& pack) {
        auto& memberships = SubscriptionService::Get();
        if (kind.isForMembers && !memberships.HasAccess(AccessKind::PremiumAccess)) {
            memberships.OpenSubscriptionWindow(SubscriptionPlacement::Shop, window.GetWindowPath(), {});
            return;
        }
        const int amount = pack.AmountOf(kind.type);
        window.BuyPack(pack, kind.pressed(ScenesService::Active(), std::to_string(amount)),
                       [&kind, amount] { (UserData::Get().commonData.*kind.lastBought).Set(amount); });
    };
    const bool isTicketPack = kind.type == RewardType::Ticket;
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
                          .isBelowMax = isTicketPack && line.value < UserData::Get().commonData.*kind.lastBought,
                          .buy = buy});
    }
    As<ShopItemsBlock>(section)->Setup(models);
    return products;
}

Products ShowDiamonds(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    return ShowPacks(window, section, ShopLines::Diamonds(shop), diamondPacks);
}
Products ShowTickets(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    return ShowPacks(window, section, ShopLines::Tickets(shop), ticketPacks);
}

Products ShowMembersPacks(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    if (!IsMemberOrEligible()) {
        section.SetActive(false);
        return {};
    }
    return ShowPacks(window, section,
                     ReorderByMaxPurchase(shop.premiumShop, UserData::Get().commonData.diamondMaxPurchaseValue),
                     membersPacks);
}

// --- Memberships -----------------------------------------------------------------------------------------------------

// Offers the first membership that the player doesn't have. Only premium access has a section of its own.
Products ShowSubscription(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    const auto isMissing = [](const SubscriptionProduct& product) {
        return !SubscriptionService::Get().HasAccess(product.Kind());
    };
    const auto offered = std::ranges::find_if(shop.subscription, isMissing);
    if (offered == shop.subscription.end() || offered->Kind() != AccessKind::PremiumAccess ||
        ConnectivityService::IsSubscriptionRestrictedCountry())
        As<ShopSubscription>(section)->Hide();
    else
        As<ShopSubscription>(section)->Setup(*offered, window.GetWindowPath(), window.analyticName);
    return {};
}

// --- Free rewards ----------------------------------------------------------------------------------------------------

// `show` returns whether the panel has anything to offer.
struct FreePanel {
    const char* elementName;
    bool (*show)(Node& panel);
};
const FreePanel freePanels[] = {
    {"adDiamondsPanel",
     [](Node& panel) {
         const int diamonds = AdsService::GetRewardedAdReward();
         As<FreeAdPanel>(panel)->Setup(AdRewards::shopDiamonds, KindOf(RewardType::Diamond).name(diamonds));
         return diamonds > 0;
     }},
    {"adTicketsPanel",
     [](Node& panel) {
         As<FreeAdPanel>(panel)->Setup(AdRewards::shopTicket, KindOf(RewardType::Ticket).name(AdRewards::ticketsForAd));
         return !UserData::Get().readerData.isUnlimitedReader;
     }},
    {"premiumAccessPanel",
     [](Node& panel) {
         if (!IsMemberOrEligible()) return false;
         As<ShopPremiumAccessPanel>(panel)->Refresh();
         return true;
     }},
    {"offerwallPanel", [](Node& panel) { return As<OfferwallButtonController>(panel)->IsOffered(); }},
};

Products ShowFreeDiamonds(ComposedShopWindow&, Node& section, const ShopWindowConfig&) {
    for (const FreePanel& panel : freePanels) {
        Node& node = *section.FindNode(panel.elementName);
        node.SetActive(panel.show(node));
    }
    section.SetActive(true);
    return {};
}

// --- Unlimited reading -----------------------------------------------------------------------------------------------

Products ShowUnlimitedReader(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    const std::string price = PriceOf(shop.unlimitedReader.productID);
    section.SetActive(!price.empty() && !UserData::Get().readerData.isUnlimitedReader);
    if (!section.IsActive()) return {};
    const auto buy = [&window](const GameProduct& reading) {
        AnalyticsSender::SendEvent(events::TicketsPurchasedPressed(ScenesService::Active(), "unlimited_reader"));
        window.Buy(reading);
    };
    const auto product = GameProduct::FromShopProduct(shop.unlimitedReader, RewardType::EndlessUnlimitedReader);
    As<ShopItem>(section)->Setup({.product = product, .price = price, .buy = buy});
    return {product};
}

// --- Banners with packs of both currencies ---------------------------------------------------------------------------

void ShowBanner(ComposedShopWindow& window, ShopTopFrameNew& frame, const PackOfferData& pack,
                const GameProduct& product) {
    frame.InitItem(pack, {PriceOf(pack.productId), ShopPrices::OldPriceText(pack)}, [&window, product] {
        window.Buy(product);
        AnalyticsSender::SendEvent(events::TopShopBannerPressed(ScenesService::Active(), product.storeId));
    });
}

Products ShowHotDeal(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    const auto product = GameProduct::FromOneTimeOffer("hot_offer_", shop.hotOffer);
    section.SetActive(!product.rewards.empty() && !PriceOf(product.storeId).empty());
    if (!section.IsActive()) return {};
    ShowBanner(window, *As<ShopTopFrameNew>(section), shop.hotOffer, product);
    return {product};
}

Products ShowOneTimeOffers(ComposedShopWindow& window, Node& section, const ShopWindowConfig& shop) {
    std::vector<PackOfferData> packs = ShopLines::OneTimeOffers(shop);
    std::erase_if(packs, [](const PackOfferData& pack) {
        return PriceOf(pack.productId).empty() || (pack.diamondAmount < 1 && pack.ticketsAmount < 1);
    });
    Products products;
    As<ShopOffersRow>(section)->Show(packs, [&](ShopTopFrameNew& frame, const PackOfferData& pack) {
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
