#include "analytics/events/purchases.h"

#include <cmath>

namespace Quenvel::events {

namespace {

using Part = AnalyticsEvent::Part;
using Text = Part (*)(std::string_view key, std::string_view text);

Part Always(std::string_view key, std::string_view text) { return {std::string(key), text}; }

AnalyticsEvent PurchaseEvent(std::string name, const PurchaseItemAnalyticsData& purchase, Text text) {
    const AnalyticsProduct& product = purchase.analyticsProduct;
    return {std::move(name),
            Reach::Everyone,
            {Part("uuid", purchase.uuid), Part("type", purchase.type), text("screen_id", purchase.screenId),
             text("value", purchase.value), text("product_id", product.productId),
             text("product_name", product.productName), text("placement", product.placement),
             Part("diamonds_count", product.diamondsCount), Part("tickets_count", product.ticketsCount),
             IfSet("subscription_id", product.subscriptionID), ScreenPath(purchase.place)}};
}

// Cloud analytics receive a separate event for each product.
AnalyticsEvent PaidOfferShownDetails2(const PaidOffer& offer, const AnalyticsProduct& product) {
    return {"paid_offer_shown_details_2",
            Reach::Cloud,
            {{"uuid", offer.uuid},
             {"type", offer.type},
             {"screen_id", offer.screenId},
             {"product_id", product.productId},
             {"product_name", product.productName},
             IfSet("subscription_id", product.subscriptionID),
             IfSet("value", offer.value),
             {"placement", product.placement},
             {"diamonds_count", product.diamondsCount},
             {"tickets_count", product.ticketsCount},
             ScreenPath(offer.place)}};
}

Part Joined(std::string_view key, const std::vector<std::string>& texts) {
    return IfSet(key, fmt::format("{}", fmt::join(texts, ",")), Reach::Product);
}

}  // namespace

AnalyticsEvent IapPurchaseMade(std::string_view product, double price, std::string_view place) {
    return {"iap_purchase_made",
            Reach::Product,
            {{"product_id", product}, {"price", fmt::format("{}", std::round(price * 100) / 100)}, {"place", place}}};
}

AnalyticsEvent PurchasePressed2(const PurchaseItemAnalyticsData& purchase) {
    const AnalyticsProduct& product = purchase.analyticsProduct;
    return {"purchase_pressed_2",
            Reach::Everyone,
            {AlwaysForCloud("uuid", purchase.uuid),
             AlwaysForCloud("type", purchase.type),
             AlwaysForCloud("screen_id", purchase.screenId),
             AlwaysForCloud("product_id", product.productId),
             AlwaysForCloud("product_name", product.productName),
             IfSet("subscription_id", product.subscriptionID),
             AlwaysForCloud("placement", product.placement),
             {"diamonds_count", product.diamondsCount},
             {"tickets_count", product.ticketsCount},
             IfSet("value", purchase.value),
             ScreenPath(purchase.place)}};
}

AnalyticsEvent PurchaseFailed(std::string_view error, const PurchaseItemAnalyticsData& purchase) {
    AnalyticsEvent event = PurchaseEvent("purchase_failed", purchase, &Always);
    event.parameters.insert(event.parameters.begin(), {"error", error});
    return event;
}

AnalyticsEvent TrialAndPurchase(const PurchaseItemAnalyticsData& purchase, bool isFirst) {
    AnalyticsEvent event = PurchaseEvent("purchase", purchase, &AlwaysForCloud);
    if (!isFirst) return event;
    AnalyticsEvent first = event;
    first.name = "first_purchase";
    first.before = {std::move(event)};
    return first;
}

AnalyticsEvent ErrorShown(const PurchaseError& error) {
    return {"error_shown",
            Reach::Cloud,
            {{"kind", error.kind},
             {"product_id", error.productId},
             {"product_name", error.productName},
             {"source", error.sourceType},
             {"reason", error.reason},
             IfSet("uuid", error.uuid),
             ScreenPathIfSet(error.place)}};
}

AnalyticsEvent PaidOfferShown2(PaidOffer offer, const std::vector<AnalyticsProduct>& products) {
    if (!offer.shownType.empty()) offer.type = offer.shownType;
    std::vector<std::string> ids;
    std::vector<std::string> names;
    std::vector<std::string> subscriptions;
    std::vector<AnalyticsEvent> details;
    for (const AnalyticsProduct& product : products) {
        ids.push_back(product.productId);
        names.push_back(product.productName);
        // The services expect this format: the list begins with a separator if the first product isn't a membership.
        if (subscriptions.empty() || !product.subscriptionID.empty()) subscriptions.push_back(product.subscriptionID);
        details.push_back(PaidOfferShownDetails2(offer, product));
    }
    AnalyticsEvent event{"paid_offer_shown_2",
                         Reach::Everyone,
                         {{"uuid", offer.uuid},
                          {"type", offer.type},
                          AlwaysForCloud("screen_id", offer.screenId),
                          IfSet("value", offer.value),
                          Joined("product_ids", ids),
                          Joined("product_names", names),
                          Joined("subscription_ids", subscriptions),
                          ScreenPath(offer.place)}};
    event.before = std::move(details);
    return event;
}

AnalyticsEvent PaidOfferClosed2(const PaidOffer& offer) {
    return {"paid_offer_closed_2",
            Reach::Cloud,
            {{"uuid", offer.uuid},
             {"type", offer.type},
             {"screen_id", offer.windowName.empty() ? offer.screenId : offer.windowName},
             IfSet("value", offer.value),
             ScreenPath(offer.place)}};
}

}  // namespace Quenvel::events
