#pragma once

#include <deque>

#include "economy/memberships/subscription_service.h"
#include "economy/rewards/offer_report.h"
#include "economy/rewards/products.h"

namespace Quenvel {

// What one window sells: memberships and packs, loaded together, reported as one offer and bought from there.
//     model.AddSubscriptionTier("premium_month", {.lasting = {.diamondsPerDay = 10}});
//     if (co_await model.LoadAllSubscriptions()) model.SendShown();
class OffersWindowModel {
  public:
    explicit OffersWindowModel(events::PaidOffer window) : offer(std::move(window)), report(offer) {}

    // What it brings besides its access, and its name and place in reports where these aren't the usual ones. A second
    // one with the same key is ignored.
    OffersWindowModel& AddSubscriptionTier(std::string key, Order brings = {}, AnalyticsProduct reported = {});
    OffersWindowModel& AddInAppProduct(GameProduct product);

    // Yields whether all of them can be bought now.
    Task<bool> LoadAllSubscriptions();
    // None before that, or when it is not on sale.
    const SubscriptionPackageInfo* Find(std::string_view key) const;

    void SendShown();
    void SendShown(std::string_view onlyKey);  // where one of several is chosen
    void SendClosed() const { report.SendClosed(); }
    void SendClosed(std::string type) const { report.SendClosed(std::move(type)); }
    const std::string& Uuid() const { return report.Uuid(); }

    // `bought` is called only when it was. `brings`: of a place that sells the same as another one, with other things.
    void PurchaseSubscription(std::string_view key, std::function<void()> bought, std::optional<Order> brings = {});
    void BuyInApp(const GameProduct& product, std::function<void()> bought, bool showsRewards = true);

  private:
    struct Tier {
        std::string key;
        Order order;
        AnalyticsProduct reported;
        std::optional<SubscriptionPackageInfo> info;
    };
    AnalyticsProduct ForReports(const Tier& tier) const;
    const Tier* FindTier(std::string_view key) const;

    const events::PaidOffer offer;
    OfferReport report;
    std::deque<Tier> tiers;
    std::vector<GameProduct> packs;
};

}  // namespace Quenvel
