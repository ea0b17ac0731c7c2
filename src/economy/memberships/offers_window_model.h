#pragma once

#include <vector>

#include "economy/memberships/subscription_service.h"
#include "economy/rewards/offer_report.h"
#include "economy/rewards/products.h"

namespace Quenvel {

// The memberships and packs that one window sells. Loads their prices together, reports them as one offer to analytics,
// and buys them.
//     model.AddSubscriptionTier("premium_month", {.lasting = {.diamondsPerDay = 10}});
//     if (co_await model.LoadAllSubscriptions()) model.SendShown();
class OffersWindowModel {
  public:
    explicit OffersWindowModel(events::PaidOffer window) : offer(std::move(window)), report(offer) {}

    // `order` is what the membership grants besides its access. `reported` can override its name and position in
    // analytics. Returns the number of the tier, counted from 0. Several tiers may sell the same membership.
    std::size_t AddSubscriptionTier(std::string key, Order order = {}, AnalyticsProduct reported = {});
    void AddInAppProduct(GameProduct product) { packs.push_back(std::move(product)); }

    // Returns whether all memberships can be bought now.
    Task<bool> LoadAllSubscriptions();
    // Returns nullptr before that, or if the membership isn't on sale.
    const SubscriptionPackageInfo* Find(std::string_view key) const;

    void SendShown();
    void SendShown(std::size_t onlyTier);  // for windows in which the player selects one of several memberships
    void SendClosed() const { report.SendClosed(); }
    void SendUpsellClosed(std::string type) const { report.SendUpsellClosed(std::move(type)); }
    const std::string& Uuid() const { return report.Uuid(); }
    void RenewUuid() { report = OfferReport(offer); }  // for the next purchase

    // Calls `bought` only after a successful purchase.
    void PurchaseSubscription(std::size_t tier, std::function<void()> bought);
    // The rewards are reported with `rewardId`, or with the type of the offer if it is empty.
    void BuyInApp(const GameProduct& product, std::function<void()> bought, const std::string& rewardId = {});

  private:
    struct Tier {
        std::string key;
        Order order;
        AnalyticsProduct reported;
        std::optional<SubscriptionPackageInfo> info;
    };
    AnalyticsProduct ForReports(std::size_t tier) const;

    const events::PaidOffer offer;
    OfferReport report;
    std::vector<Tier> tiers;
    std::vector<GameProduct> packs;
};

}  // namespace Quenvel
