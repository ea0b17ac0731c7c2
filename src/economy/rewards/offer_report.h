#pragma once

#include <vector>

#include "analytics/events/purchases.h"

namespace Quenvel {

// What reports tell of one opening of a window that sells, all under one id.
//     OfferReport report{{.screenId = analyticName, .type = "Upsell", .place = GetWindowPath()}};
//     report.Add(pack.ForReports());
//     report.SendShown();
//     shop.Purchase({.product = pack, …, .trialAnalyticsData = report.PurchaseOf(pack.ForReports())}, …);
class OfferReport {
  public:
    explicit OfferReport(events::PaidOffer window);

    // Products without a placement are numbered from 1.
    void Add(AnalyticsProduct product);
    void Clear() { products.clear(); }
    void SendShown() const;
    PurchaseItemAnalyticsData PurchaseOf(AnalyticsProduct product) const;
    void SendClosed() const { SendClosed(offer.type); }
    void SendClosed(std::string type) const;  // where it is reported under another one

    const std::string& Uuid() const { return offer.uuid; }

  private:
    events::PaidOffer offer;
    std::vector<AnalyticsProduct> products;
};

}  // namespace Quenvel
