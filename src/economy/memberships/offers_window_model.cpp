#include "economy/memberships/offers_window_model.h"

#include <algorithm>

#include "economy/rewards/shop_service.h"

namespace Quenvel {

OffersWindowModel& OffersWindowModel::AddSubscriptionTier(std::string key, Order order, AnalyticsProduct reported) {
    reported.subscriptionID = key;
    if (!FindTier(key, reported.placement))
        tiers.push_back({std::move(key), std::move(order), std::move(reported), {}});
    return *this;
}

OffersWindowModel& OffersWindowModel::AddInAppProduct(GameProduct product) {
    packs.push_back(std::move(product));
    return *this;
}

Task<bool> OffersWindowModel::LoadAllSubscriptions() {
    SubscriptionService& memberships = GameServices::Get<SubscriptionService>();
    bool isComplete = true;
    for (Tier& tier : tiers) {
        tier.info = co_await memberships.LoadPackage(tier.key);
        if (!tiers.front().info) co_return false;  // no window is shown without its first membership
        isComplete = isComplete && tier.info;
    }
    co_return isComplete;
}

const OffersWindowModel::Tier* OffersWindowModel::FindTier(std::string_view key, std::string_view placement) const {
    const auto tier = std::ranges::find_if(tiers, [&](const Tier& one) {
        return one.key == key && (placement.empty() || one.reported.placement == placement);
    });
    return tier == tiers.end() ? nullptr : &*tier;
}

const SubscriptionPackageInfo* OffersWindowModel::Find(std::string_view key) const {
    const Tier* const tier = FindTier(key);
    return tier && tier->info ? &*tier->info : nullptr;
}

// --- Analytics -------------------------------------------------------------------------------------------------------

AnalyticsProduct OffersWindowModel::ForReports(const Tier& tier) const {
    AnalyticsProduct product = tier.reported;
    const auto index = std::ranges::find(tiers, tier.key, &Tier::key) - tiers.begin();
    if (product.placement.empty()) product.placement = std::to_string(index + 1);
    for (const Reward& reward : tier.order.rewards) {
        if (reward.type == RewardType::Diamond) product.diamondsCount += reward.amount;
        if (reward.type == RewardType::Ticket) product.ticketsCount += reward.amount;
    }
    if (!tier.info) return product;
    const bool isVip = KindOf(tier.info->package) == AccessKind::VipPass;
    product.productId = tier.info->package.product;
    if (product.productName.empty()) product.productName = isVip ? "premium_unlimited_reader" : "base_subscription";
    return product;
}

void OffersWindowModel::SendShown() {
    report.Clear();
    for (const Tier& tier : tiers) report.Add(ForReports(tier));
    for (const GameProduct& pack : packs) report.Add(pack.ForReports());
    report.SendShown();
}

void OffersWindowModel::SendShown(std::string_view onlyKey) {
    report.Clear();
    if (const Tier* const tier = FindTier(onlyKey)) report.Add(ForReports(*tier));
    report.SendShown();
}

// --- Buying ----------------------------------------------------------------------------------------------------------

void OffersWindowModel::PurchaseSubscription(std::string_view key, std::function<void()> bought,
                                             std::optional<Order> order, std::string_view placement) {
    const Tier* const tier = FindTier(key, placement);
    if (!tier || !tier->info) return;
    const auto done = [bought = std::move(bought)](bool isMember) {
        if (isMember && bought) bought();
    };
    GameServices::Get<SubscriptionService>().PurchasePackage(*tier->info, order.value_or(tier->order),
                                                             report.AnalyticsForPurchase(ForReports(*tier)), done);
}

void OffersWindowModel::BuyInApp(const GameProduct& product, std::function<void()> bought,
                                 const std::string& rewardId) {
    GameServices::Get<ShopService>().Purchase(
        {.product = product,
         .analyticsData = {"purchase", offer.place, rewardId.empty() ? offer.type : rewardId},
         .trialAnalyticsData = report.AnalyticsForPurchase(product.ForReports())},
        [bought = std::move(bought)](bool isPaid, const GameProduct&) {
            if (isPaid && bought) bought();
        });
}

}  // namespace Quenvel
