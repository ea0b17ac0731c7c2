#pragma once

#include "analytics/event.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

// Offers that are shown to the player.
namespace Quenvel::events {

inline AnalyticsEvent OfferShown(std::string_view offer, std::string_view path) {
    return {"offer_shown", Reach::Product, {{"offer", offer}, {"window", offer}, ScreenPathIfSet(path)}};
}

// The same event, with the type of the offer and the name of its window.
inline AnalyticsEvent OfferShownEventData(std::string_view type, std::string_view name, std::string_view path) {
    return {"offer_shown", Reach::Product, {IfSet("offer", type), IfSet("window", name), ScreenPathIfSet(path)}};
}

// The same for cloud analytics, with more details.
struct ShownOffer {
    std::string_view offer, screenId, path, uuid, status, type;
};
inline AnalyticsEvent OfferShown2(const ShownOffer& shown) {
    return {"offer_shown_2",
            Reach::Cloud,
            {IfSet("offer", shown.offer), IfSet("status", shown.status), IfSet("screen_id", shown.screenId),
             IfSet("uuid", shown.uuid), IfSet("type", shown.type), ScreenPathIfSet(shown.path)}};
}

// Also counts and reports how often this offer has been shown, including this time.
inline AnalyticsEvent OfferShownDetails(const std::string& offer, std::string_view where, std::string_view how,
                                        std::string_view path, std::string_view detail = {},
                                        std::string_view window = {}) {
    UserData* const data = UserData::Find();
    const int shown = data ? data->offerData.IncrementAnalyticsOfferShown(offer) : 1;
    return {"offer_shown",
            Reach::Product,
            {{"shown_count", shown},
             IfSet("offer", offer),
             IfSet("where", where),
             IfSet("how", how),
             IfSet("detail", detail),
             IfSet("window", window),
             ScreenPathIfSet(path)}};
}

// How the player has reacted to earlier offers, sent when the player gets a segment.
inline AnalyticsEvent OfferSegmentSet2(const OffersSequenceData& reactions) {
    return {"offer_segment_set_2", Reach::Cloud, {{"offers_sequence", ToJson(reactions)}}};
}

inline AnalyticsEvent OffersWindowShown() { return {"offers_window_shown", Reach::Product}; }

// One of several offers on a screen.
struct SpecialOffer {
    std::string_view productId;
    int diamonds = 0;
    int tickets = 0;
    bool noAds = false;
    bool unlimitedReading = false;
    std::string_view offerId;
    int buyId = 0;
    int cancelId = 0;
    std::string_view image, kind, extra;
    std::string_view place;
};
inline AnalyticsEvent UniversalSpecialOfferShown(const SpecialOffer& offer) {
    return {"universal_special_offer_shown",
            Reach::Product,
            {{"product_id", offer.productId},
             {"diamonds_count", offer.diamonds},
             {"tickets_count", offer.tickets},
             {"no_ads", json::value(offer.noAds)},
             {"unlimited_reading", json::value(offer.unlimitedReading)},
             {"offer_id", offer.offerId},
             {"buy_id", offer.buyId},
             {"cancel_id", offer.cancelId},
             IfSet("image_name", offer.image),
             IfSet("offer_type", offer.kind),
             IfSet("extra", offer.extra),
             ScreenPath(offer.place)}};
}

// The story asked the player to support its authors.
inline AnalyticsEvent SupportUsShown() { return {"support_us_shown", Reach::Product}; }

}  // namespace Quenvel::events
