#include <algorithm>
#include <string_view>

#include "engine/text/json.h"
#include "onboarding/attribution/attribution.h"

namespace Quenvel {

namespace {

constexpr std::string_view knownKeys[] = {
    // sorted, for the binary search
    "advanced_privacy",
    "advertising_id",
    "af_ad",
    "af_ad_id",
    "af_ad_orientation",
    "af_ad_type",
    "af_adset",
    "af_adset_id",
    "af_c_id",
    "af_channel",
    "af_click_lookback",
    "af_cost_currency",
    "af_cost_model",
    "af_cost_value",
    "af_fp_lookback_window",
    "af_ios_url",
    "af_ip",
    "af_js_web",
    "af_keywords",
    "af_lang",
    "af_message",
    "af_model",
    "af_os",
    "af_os_version",
    "af_siteid",
    "af_status",
    "af_sub1",
    "af_sub2",
    "af_sub3",
    "af_sub4",
    "af_ua",
    "af_viewthrough_lookback",
    "af_vt_fp_lookback_window",
    "campaign",
    "campaign_id",
    "click_time",
    "clickid",
    "client_ip_address",
    "client_user_agent",
    "cost_cents_USD",
    "country",
    "ct",
    "event_source_url",
    "expires",
    "external_account_id",
    "external_id",
    "fb_pixel",
    "fbc",
    "fbclid",
    "fbp",
    "game_id",
    "gamer_id",
    "http_referrer",
    "idfa",
    "install_time",
    "isLimitAdTrackingEnabled",
    "is_first_launch",
    "is_incentivized",
    "is_lat",
    "is_paid",
    "is_retargeting",
    "iscache",
    "keyword_id",
    "match_type",
    "media_source",
    "network",
    "no_adset",
    "orig_cost",
    "original_url_ad",
    "redirect",
    "retargeting_conversion_type",
    "s_ad",
    "s_adGroup",
    "s_attConsentStatus",
    "s_attributionId",
    "s_campaign",
    "s_creative",
    "s_gpsAdId",
    "s_idfa",
    "s_idfv",
    "s_ip",
    "s_keyword",
    "s_mediaSource",
    "shortlink",
    "signature",
    "tt_pixel",
    "tt_pixel_id",
    "ttclid",
    "ttp",
    "utm_campaign",
    "utm_source",
};
static_assert(std::ranges::is_sorted(knownKeys));

}  // namespace

std::map<std::string, std::string> FilterKnownKeys(const boost::json::object& data) {
    std::map<std::string, std::string> known;
    for (const auto& [key, value] : data)
        if (!value.is_null() && std::ranges::binary_search(knownKeys, std::string_view(key)))
            known[key] = value.is_string() ? std::string(value.get_string()) : ToJson(value);
    return known;
}

}  // namespace Quenvel
