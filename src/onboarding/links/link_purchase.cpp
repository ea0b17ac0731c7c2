#include "onboarding/links/link_purchase.h"

#include <algorithm>

#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

ShopWindowConfig Shop() { return RemoteConfigProvider::GetOrDefault<ShopWindowConfig>(keys::ComposedShopWindowData); }

// Finds plain packs of diamonds or tickets. The shop sells the others only once, to members or for a limited time.
std::optional<GameProduct> FindPack(const std::string& product) {
    const ShopWindowConfig shop = Shop();
    const std::pair<std::vector<ShopProduct>, RewardType> lists[] = {{shop.diamonds, RewardType::Diamond},
                                                                     {shop.firstPurchaseDiamonds, RewardType::Diamond},
                                                                     {shop.tickets, RewardType::Ticket}};
    for (const auto& [packs, type] : lists)
        if (const auto pack = std::ranges::find(packs, product, &ShopProduct::productID); pack != packs.end())
            return GameProduct::Create("link_pack", product, {{type, "", pack->value}});
    return std::nullopt;
}

PurchaseItemAnalyticsData AnalyticsFor(AnalyticsProduct product) {
    product.placement = "link";
    return {
        .uuid = NewGuid(), .type = "link", .screenId = "link", .place = "link", .analyticsProduct = std::move(product)};
}

void BuyPack(const std::string& product) {
    const std::optional<GameProduct> pack = FindPack(product);
    if (!pack) return;
    ShopService::Get().Purchase({.product = *pack,
                                 .analyticsData = {"purchase", "link", ""},
                                 .trialAnalyticsData = AnalyticsFor(pack->ForReports())});
}

Task<> BuyMembership(LinkOffer offer) {
    SubscriptionService& memberships = SubscriptionService::Get();
    const std::optional<SubscriptionPackageInfo> found = co_await memberships.LoadPackage(offer.offering);
    if (!found) co_return;
    const std::optional<AccessKind> kind = KindOf(found->package);
    if (kind && memberships.HasAccess(*kind)) co_return;  // the player may open the same link again
    const std::vector<SubscriptionProduct> inShop = Shop().subscription;
    const auto product = std::ranges::find(inShop, offer.offering, &SubscriptionProduct::productID);
    const int diamonds = product == inShop.end() ? 0 : product->diamonds;
    memberships.PurchasePackage(
        *found,
        {.rewards = RewardFactory::CreateCurrencyRewards(diamonds, 0), .lasting = UsualBenefits(found->package)},
        AnalyticsFor({.productId = found->package.product,
                      .productName = fmt::format("link_{}", diamonds),
                      .diamondsCount = diamonds,
                      .subscriptionID = offer.offering}),
        {});
}

bool IsReady() {
    const ShopService* const shop = ShopService::Find();
    return shop && shop->HasStarted() && GameManager::Get().StartupCompleted && !ScenesService::IsBootSceneActive();
}

}  // namespace

void LinkPurchase::Offer(LinkOffer offer) {
    if (offer.product.empty() && (offer.offering.empty() || offer.access.empty())) return;
    LinkPurchase& purchase = Get();
    purchase.pending = purchase.BuyWhenReady(std::move(offer));
}

Task<> LinkPurchase::BuyWhenReady(LinkOffer offer) {
    constexpr double delay = 2;  // seconds; the player sees the game before the offer
    co_await Until(IsReady);
    co_await Seconds(delay);
    if (offer.product.empty())
        co_await BuyMembership(offer);
    else
        BuyPack(offer.product);
}

}  // namespace Quenvel
