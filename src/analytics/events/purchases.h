#pragma once

#include <vector>

#include "analytics/event.h"
#include "analytics/user_property.h"
#include "engine/text/strings.h"

// Purchases with real money: offered, made and failed.
namespace Quenvel {

// A product as it is offered on a screen.
struct AnalyticsProduct {
    std::string placement;
    std::string productId;
    std::string productName;
    int diamondsCount = 0;
    int ticketsCount = 0;
    std::string subscriptionID;  // of a membership

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(AnalyticsProduct, (),
                      (placement, productId, productName, diamondsCount, ticketsCount, subscriptionID))

// One purchase on one screen.
struct PurchaseItemAnalyticsData {
    std::string value;  // the purchase that led to this offer, or a text of the screen
    std::string uuid;   // identifies this opening of the screen
    std::string type;   // of the screen
    std::string screenId;
    std::string place;  // path of the screen
    AnalyticsProduct analyticsProduct;
    std::string windowName;  // only for memberships, if it differs from `screenId`; not stored

    const std::string& WindowName() const { return windowName.empty() ? screenId : windowName; }

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(PurchaseItemAnalyticsData, (), (value, uuid, type, screenId, place, analyticsProduct))

namespace events {

AnalyticsEvent PurchasePressed2(const PurchaseItemAnalyticsData& purchase);
AnalyticsEvent PurchaseFailed(std::string_view error, const PurchaseItemAnalyticsData& purchase);
// Sends "purchase". If it is the first one, also sends "first_purchase" after it.
AnalyticsEvent TrialAndPurchase(const PurchaseItemAnalyticsData& purchase, bool isFirst);

inline AnalyticsEvent IapPurchaseStarted(std::string_view product, std::string_view screenId, std::string_view name) {
    return {"iap_purchase_started",
            Reach::Product,
            {{"product_id", product}, {"screen_id", screenId}, {"product_name", name}}};
}
AnalyticsEvent IapPurchaseMade(std::string_view product, double price, std::string_view place);
inline AnalyticsEvent IapPurchaseFailed(std::string_view product, std::string_view place, std::string_view reason) {
    return {"iap_purchase_failed", Reach::Product, {{"product_id", product}, {"place", place}, {"reason", reason}}};
}

// Why a purchase failed.
struct PurchaseError {
    std::string kind;
    std::string productId;
    std::string productName;
    std::string sourceType;
    std::string reason;
    std::string uuid;
    std::string place;
};
AnalyticsEvent ErrorShown(const PurchaseError& error);

// One opening of a window that sells.
struct PaidOffer {
    std::string screenId;
    std::string uuid;
    std::string type;
    std::string place;
    std::string value;
    std::string shownType;   // replaces `type` in `PaidOfferShown2`, unless empty
    std::string windowName;  // replaces `screenId` in `PaidOfferClosed2` and for rewards of memberships, unless empty
};
AnalyticsEvent PaidOfferShown2(PaidOffer offer, const std::vector<AnalyticsProduct>& products);
AnalyticsEvent PaidOfferClosed2(const PaidOffer& offer);

}  // namespace events

namespace properties {

inline UserProperty PurchasesCount() { return {"purchases", UserProperty::Add, 1}; }
inline UserProperty ShopPurchases() { return {"shop_purchases", UserProperty::Add, 1}; }
inline UserProperty PurchaseValue(double price) { return {"purchase_value", UserProperty::Add, price}; }
inline UserProperty ShopPurchaseValue(double price) { return {"shop_purchase_value", UserProperty::Add, price}; }
inline UserProperty LastPurchaseDate(DateTime date) {
    return {"last_purchase_date", UserProperty::Set, EventValue(date).json};
}

}  // namespace properties

}  // namespace Quenvel
