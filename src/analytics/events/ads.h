#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Ads that were shown or failed to load.
namespace Quenvel {

namespace events {

struct MissingAd {
    std::string_view reason;          // why an ad was requested
    std::string_view error, failure;  // the client's message and the kind of error
    int failedLoads = 0;
    std::string_view type, path;
};
inline AnalyticsEvent AdLoadingFailed2(const MissingAd& ad) {
    return {"ad_loading_failed_2",
            Reach::Everyone,
            {{"reason", ad.reason},
             {"error", ad.error},
             {"failure", ad.failure},
             {"failed_loads", ad.failedLoads},
             {"ad_type", ad.type},
             ScreenPath(ad.path)}};
}

struct ShownAd {
    std::string_view type;
    double revenue = 0;
    std::string_view network, kind, place, path;
};
inline AnalyticsEvent AdsShown2(const ShownAd& ad) {
    return {"ads_shown_2",
            Reach::Everyone,
            {{"ad_type", ad.type},
             {"revenue", ad.revenue},
             {"network", ad.network},
             {"kind", ad.kind},
             {"place", ad.place},
             {"ad_network", ad.network},
             ScreenPath(ad.path)}};
}

inline AnalyticsEvent InterstitialShown() { return {"interstitial_shown", Reach::Product}; }

inline AnalyticsEvent AdDiamondsGranted() { return {"ad_diamonds_granted", Reach::Product}; }

// The player can't watch the next ad before this time.
inline AnalyticsEvent AdTimerStarted(std::string_view place, DateTime until) {
    return {"StartTimer", Reach::Cloud, {{"place", place}, {"status", "started"}, {"time", until}}};
}

}  // namespace events

namespace properties {

inline UserProperty AdsWatched() { return {"ads_watched", UserProperty::Add, 1}; }
inline UserProperty RewardedAdsWatched() { return {"rewarded_ads_watched", UserProperty::Add, 1}; }
inline UserProperty InterstitialsWatched() { return {"interstitials_watched", UserProperty::Add, 1}; }
inline UserProperty AdRevenue(double revenue) { return {"ad_revenue", UserProperty::Add, revenue}; }
inline UserProperty InterstitialAdRevenue(double revenue) {
    return {"interstitial_ad_revenue", UserProperty::Add, revenue};
}

}  // namespace properties
}  // namespace Quenvel
