#include "onboarding/links/link_purchase.h"

#include <algorithm>

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

// The maximum reward that a link may add to a product of the store.
struct LinkReward {
    std::string Id;
    int Diamonds = 0;
    int Tickets = 0;
};
BOOST_DESCRIBE_STRUCT(LinkReward, (), (Id, Diamonds, Tickets))

void Limit(LinkOffer& offer, const std::string& product) {
    const auto products = RemoteConfigProvider::GetOrDefault<std::vector<LinkReward>>(keys::AllProductsIds);
    const auto known = std::ranges::find(products, product, &LinkReward::Id);
    const LinkReward max = known == products.end() ? LinkReward() : *known;
    offer.diamonds = std::min(offer.diamonds, max.Diamonds);
    offer.tickets = std::min(offer.tickets, max.Tickets);
}

PurchaseItemAnalyticsData AnalyticsFor(AnalyticsProduct product) {
    product.placement = "link";
    return {
        .uuid = NewGuid(), .type = "link", .screenId = "link", .place = "link", .analyticsProduct = std::move(product)};
}

void BuyPack(const LinkOffer& offer) {
    if (offer.diamonds == 0 && offer.tickets == 0) return;  // there is nothing to buy
    const GameProduct pack = GameProduct::CreateCurrencyPack("link_pack", offer.product, offer.diamonds, offer.tickets);
    GameServices::Get<ShopService>().Purchase({.product = pack,
                                               .analyticsData = {"purchase", "link", ""},
                                               .trialAnalyticsData = AnalyticsFor(pack.ForReports())});
}

Task<> BuyMembership(LinkOffer offer) {
    SubscriptionService& memberships = GameServices::Get<SubscriptionService>();
    const std::optional<SubscriptionPackageInfo> found = co_await memberships.LoadPackage(offer.offering);
    if (!found) co_return;
    const std::optional<AccessKind> kind = KindOf(found->package);
    if (kind && memberships.HasAccess(*kind)) co_return;  // the player may open the same link again
    Limit(offer, found->package.product);
    memberships.PurchasePackage(*found,
                                {.rewards = RewardFactory::CreateCurrencyRewards(offer.diamonds, offer.tickets),
                                 .lasting = UsualBenefits(found->package)},
                                AnalyticsFor({.productId = found->package.product,
                                              .productName = fmt::format("link_{}_{}", offer.diamonds, offer.tickets),
                                              .diamondsCount = offer.diamonds,
                                              .ticketsCount = offer.tickets,
                                              .subscriptionID = offer.offering}),
                                {});
}

bool IsReady() {
    const ShopService* const shop = GameServices::Find<ShopService>();
    return shop && shop->HasStarted() && GameCore::Manager().StartupCompleted && !ScenesService::IsBootSceneActive();
}

}  // namespace

void LinkPurchase::Offer(LinkOffer offer) {
    if (offer.product.empty() && (offer.offering.empty() || offer.access.empty())) return;
    LinkPurchase& purchase = Game::The<LinkPurchase>();
    purchase.pending = purchase.BuyWhenReady(std::move(offer));
}

Task<> LinkPurchase::BuyWhenReady(LinkOffer offer) {
    constexpr double delay = 2;  // seconds; the player sees the game before the offer
    co_await Until(IsReady);
    co_await Seconds(delay);
    if (offer.product.empty()) {
        co_await BuyMembership(offer);
    } else {
        Limit(offer, offer.product);
        BuyPack(offer);
    }
}

}  // namespace Quenvel
