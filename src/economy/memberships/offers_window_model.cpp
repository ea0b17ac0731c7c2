#include "economy/memberships/offers_window_model.h"

#include <algorithm>

#include "economy/rewards/shop_service.h"

namespace Quenvel {

std::size_t OffersWindowModel::AddSubscriptionTier(std::string key, Order order, AnalyticsProduct reported) {
    reported.subscriptionID = key;
    if (reported.placement.empty()) reported.placement = std::to_string(tiers.size() + 1);
    tiers.push_back({std::move(key), std::move(order), std::move(reported), {}});
    return tiers.size() - 1;
}

Task<bool> OffersWindowModel::LoadAllSubscriptions() {
    SubscriptionService& memberships = SubscriptionService::Get();
    bool isComplete = true;
    for (Tier& tier : tiers) {
        tier.info = co_await memberships.LoadPackage(tier.key);
        if (!tiers.front().info) co_return false;  // no window is shown without its first membership
        isComplete = isComplete && tier.info;
    }
    co_return isComplete;
}

const SubscriptionPackageInfo* OffersWindowModel::Find(std::string_view key) const {
    const auto tier = std::ranges::find(tiers, key, &Tier::key);
    return tier != tiers.end() && tier->info ? &*tier->info : nullptr;
}

// --- Analytics -------------------------------------------------------------------------------------------------------

AnalyticsProduct OffersWindowModel::ForReports(std::size_t tier) const {
    const auto& [key, order, reported, info] = tiers[tier];
    AnalyticsProduct product = reported;
    product.diamondsCount = AmountOf(order.rewards, RewardType::Diamond);
    product.ticketsCount = AmountOf(order.rewards, RewardType::Ticket);
    if (!info) return product;
    const bool isVip = KindOf(info->package) == AccessKind::VipPass;
    product.productId = info->package.product;
    if (product.productName.empty()) product.productName = isVip ? "premium_unlimited_reader" : "base_subscription";
    return product;
}

void OffersWindowModel::SendShown() {
    report.Clear();
    for (std::size_t tier = 0; tier < tiers.size(); ++tier) report.Add(ForReports(tier));
    for (const GameProduct& pack : packs) report.Add(pack.ForReports());
    report.SendShown();
}

void OffersWindowModel::SendShown(std::size_t onlyTier) {
    report.Clear();
    report.Add(ForReports(onlyTier));
    report.SendShown();
}

// --- Buying ----------------------------------------------------------------------------------------------------------

void OffersWindowModel::PurchaseSubscription(std::size_t tier, std::function<void()> bought) {
    const auto& [key, order, reported, info] = tiers[tier];
    if (!info) return;
    const auto done = [bought = std::move(bought)](bool isMember) {
        if (isMember && bought) bought();
    };
    SubscriptionService::Get().PurchasePackage(*info, order, report.AnalyticsForPurchase(ForReports(tier)), done);
}

void OffersWindowModel::BuyInApp(const GameProduct& product, std::function<void()> bought,
                                 const std::string& rewardId) {
    ShopService::Get().Purchase({.product = product,
                                 .analyticsData = {"purchase", offer.place, rewardId.empty() ? offer.type : rewardId},
                                 .trialAnalyticsData = report.AnalyticsForPurchase(product.ForReports())},
                                [bought = std::move(bought)](bool isPaid, const GameProduct&) {
                                    if (isPaid && bought) bought();
                                });
}

}  // namespace Quenvel
