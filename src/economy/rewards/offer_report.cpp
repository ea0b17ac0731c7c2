#include "economy/rewards/offer_report.h"

#include "analytics/analytics_sender.h"
#include "analytics/screen_path.h"
#include "platform/random_id.h"

namespace Quenvel {

OfferReport::OfferReport(events::PaidOffer window) : offer(std::move(window)) {
    if (offer.uuid.empty()) offer.uuid = NewGuid();
}

void OfferReport::Add(AnalyticsProduct product) {
    if (product.placement.empty()) product.placement = std::to_string(products.size() + 1);
    products.push_back(std::move(product));
}

void OfferReport::SendShown() const { AnalyticsSender::SendEvent(events::PaidOfferShown2(offer, products)); }
void OfferReport::SendClosed() const { AnalyticsSender::SendEvent(events::PaidOfferClosed2(offer)); }
void OfferReport::SendUpsellClosed(std::string type) const {
    events::PaidOffer closed = offer;
    closed.type = std::move(type);
    closed.place = GetScreenPath();
    AnalyticsSender::SendEvent(events::PaidOfferClosed2(closed));
}

PurchaseItemAnalyticsData OfferReport::AnalyticsForPurchase(AnalyticsProduct product) const {
    if (product.placement.empty())
        for (const AnalyticsProduct& shown : products)
            if (shown.productId == product.productId && shown.productName == product.productName)
                product.placement = shown.placement;
    return {.value = offer.value,
            .uuid = offer.uuid,
            .type = offer.type,
            .screenId = offer.screenId,
            .place = offer.place,
            .analyticsProduct = std::move(product),
            .windowName = offer.windowName};
}

}  // namespace Quenvel
