#pragma once

#include "analytics/event.h"
#include "userdata/user_data.h"

// What the player is offered to buy.
namespace Quenvel::events {

inline AnalyticsEvent OfferShown(std::string_view offer, std::string_view path) {
    return {"offer_shown", Reach::Product, {{"offer", offer}, {"window", offer}, ScreenPathIfSet(path)}};
}

// The same for the cloud, in more words.
struct ShownOffer {
    std::string_view offer, screenId, path, uuid, status, type;
};
inline AnalyticsEvent OfferShown2(const ShownOffer& shown) {
    return {"offer_shown_2",
            Reach::Cloud,
            {IfSet("offer", shown.offer), IfSet("status", shown.status), IfSet("screen_id", shown.screenId),
             IfSet("uuid", shown.uuid), IfSet("type", shown.type), ScreenPathIfSet(shown.path)}};
}

// Tells how often this offer has been shown, this time included.
inline AnalyticsEvent OfferShownDetails(const std::string& offer, std::string_view where, std::string_view how,
                                        std::string_view path, std::string_view detail = {},
                                        std::string_view window = {}) {
    UserData* const data = UserData::Find();
    const int shown = data && !offer.empty() ? data->offerData.IncrementAnalyticsOfferShown(offer) : 1;
    return {"offer_shown",
            Reach::Everyone,
            {{"offer", offer},
             {"shown_count", shown},
             IfSet("where", where),
             IfSet("how", how),
             ScreenPathIfSet(path),
             IfSet("detail", detail),
             IfSet("window", window)}};
}

inline AnalyticsEvent OffersWindowShown() { return {"offers_window_shown", Reach::Product}; }

// The story asks for something for its authors.
inline AnalyticsEvent SupportUsShown() { return {"support_us_shown", Reach::Product}; }

}  // namespace Quenvel::events
