#pragma once

#include <vector>

#include "analytics/events/purchases.h"

namespace Quenvel {

// Sends the analytics events for one opening of a window that sells something. They all share one ID.
//     OfferReport report{{.screenId = analyticName, .type = "Upsell", .place = GetWindowPath()}};
//     report.Add(pack.ForReports());
//     report.SendShown();
//     shop.Purchase({.product = pack, …, .trialAnalyticsData = report.AnalyticsForPurchase(pack.ForReports())}, …);
class OfferReport {
  public:
    explicit OfferReport(events::PaidOffer window);

    // A product without a placement gets its position in the list, counted from 1.
    void Add(AnalyticsProduct product);
    void Clear() { products.clear(); }
    void SendShown() const;
    PurchaseItemAnalyticsData AnalyticsForPurchase(AnalyticsProduct product) const;
    void SendClosed() const;
    // For upsells. Their place is the current screen: the question whether to leave.
    void SendUpsellClosed(std::string type) const;

    const std::string& Uuid() const { return offer.uuid; }

  private:
    events::PaidOffer offer;
    std::vector<AnalyticsProduct> products;
};

}  // namespace Quenvel
