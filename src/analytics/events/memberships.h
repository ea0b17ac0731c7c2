#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Memberships. The events that they share with other purchases are in purchases.h.
namespace Quenvel {

namespace events {

inline AnalyticsEvent SubscriptionScreenShown(std::string_view place, std::string_view screen) {
    return {"subscription_screen_shown", Reach::Product, {{"place", place}, {"screen", screen}}};
}
inline AnalyticsEvent SubscriptionPurchaseError(std::string_view error) {
    return {"subscription_purchase_error", Reach::Product, {IfSet("error", error)}};
}

}  // namespace events

namespace properties {

inline UserProperty Subscriber(bool isMember) { return {"subscription_active", UserProperty::Set, isMember}; }
inline UserProperty SubscriptionPurchases() { return {"subscription_purchases", UserProperty::Add, 1}; }
inline UserProperty SubscriptionTrial(bool isFree) { return {"subscription_trial", UserProperty::Set, isFree ? 1 : 0}; }
inline UserProperty SubscriptionId2(std::string_view offering) {
    return {"subscription_id_2", UserProperty::Set, offering};
}

}  // namespace properties

}  // namespace Quenvel
