#include "onboarding/attribution/attribution.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/links.h"
#include "analytics/events/onboarding.h"
#include "analytics/external_properties.h"
#include "analytics/screen_path.h"
#include "core/logging/logger.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/net/url.h"
#include "engine/text/json.h"
#include "library/books_service.h"
#include "onboarding/links/deep_links.h"
#include "onboarding/links/web_integration.h"
#include "platform/attribution_client.h"
#include "platform/memberships.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using LocalSettings::RunValues;
using PushRecord = AttributionFromPushApiUserData;

// Fields that are stored, or reported under a name of their own.
const struct Field {
    std::string_view key;
    std::string RunValues::*runValue = nullptr;
    Stored<std::string> PushRecord::*fromPushApi = nullptr;
    std::string_view property = {};
} fields[] = {
    {"campaign", &RunValues::campaignName, &PushRecord::campaignNameFromPushApi, "campaign_st"},
    {"af_ad", &RunValues::creativeId, &PushRecord::creativeIdFromPushApi},
    {"media_source", &RunValues::mediaSource, &PushRecord::mediaSourceFromPushApi, "media_source_st"},
    {"af_dp", nullptr, nullptr, "af_dp_st"},
    {"deep_link_value", nullptr, nullptr, "deep_link_value"},
    {"adgroup_id", nullptr, nullptr, "adgroup_id_st"},
    {"adgroup", nullptr, nullptr, "adgroup_st"},
};

// Personal data, which analytics must not get.
constexpr std::string_view privateKeys[] = {"hero_name", "client_ip_address", "s_ip", "af_ip"};
bool IsPrivate(std::string_view key) { return std::ranges::find(privateKeys, key) != std::end(privateKeys); }

std::string TextOf(const json::object& data, std::string_view key) {
    const json::value* const value = data.if_contains(key);
    if (!value || value->is_null()) return "";
    return value->is_string() ? std::string(value->get_string()) : ToJson(*value);
}
bool Has(const json::object& data, std::string_view key) {
    const json::value* const value = data.if_contains(key);
    return value && !value->is_null();
}

// Cuts off what may contain a name: the query of a web link, or everything from the first private parameter on. Inside
// another link, "?" is written as "%3F" and "=" as "%3D".
std::string WithoutPrivateParts(std::string text) {
    const auto cutAt = [&text](const std::string& part) { text.resize(std::min(text.size(), text.find(part))); };
    if (text.starts_with("http"))
        for (const char* const queryStart : {"?", "%3F", "%3f"}) cutAt(queryStart);
    for (const std::string_view key : privateKeys)
        for (const char* const equals : {"=", "%3D", "%3d"}) cutAt(std::string(key) + equals);
    return text;
}

void ReportAll(const json::object& data) {
    for (const auto& [key, value] : data)
        if (const std::string text = WithoutPrivateParts(TextOf(data, key)); !text.empty() && !IsPrivate(key))
            SetExternalProperty("client_" + std::string(key), text);
}

bool IsMarketing(const json::object& data, Attribution::Source source) {
    if (TextOf(data, "af_status") == "Non-organic") return true;
    return source == Attribution::Source::PushApi && Has(data, "media_source") &&
           TextOf(data, "media_source") != "organic";
}

// Players who came through marketing have a different library. If it is open, it shows the new books by itself.
void ReloadBooks() {
    if (ScenesService::IsBootSceneActive()) return;
    BooksService::Get().LoadBooks({.inBackground = true, .place = "ConversionDataHandler", .refresh = true});
}

bool IsSubscriptionReady() {
    const SubscriptionService* const memberships = SubscriptionService::Find();
    return memberships && memberships->HasStarted();
}

}  // namespace

void Attribution::Ask() {
    LocalSettings::ThisRun().isAttributionInFlight = true;
    AttributionClient::Get().AppOpened.Connect(this, &Attribution::ApplyAppOpened);
    routines.Run(RequestFromClient());
}

Task<> Attribution::RequestFromClient() {
    json::object data;
    try {
        data = co_await AttributionClient::Get().GetConversionData();
        Apply(data, Source::Client);
        routines.Run(SendToMemberships(data));
    } catch (const std::exception& error) {
        Logger::LogError(*this, "no conversion data: {}", error.what());
    }
    LocalSettings::ThisRun().isAttributionInFlight = false;
}

void Attribution::Apply(const json::object& data, Source source) {
    try {
        ApplyFields(data, source);
        ReportAll(data);
    } catch (const std::exception& error) {
        Logger::LogError(*this, "conversion data cannot be used: {}", error.what());
    }
}

void Attribution::ApplyFields(const json::object& data, Source source) {
    const bool isPush = source == Source::PushApi;
    const bool isMarketing = IsMarketing(data, source);
    AnalyticsSender::SetMarketingAttribution(isMarketing, isPush);
    for (const Field& field : fields) {
        if (!Has(data, field.key)) continue;
        const std::string text = TextOf(data, field.key);
        if (isPush && field.fromPushApi)
            (UserData::Get().retentionData.attributionFromPushApiData.*field.fromPushApi).Set(text);
        else if (!isPush && field.runValue)
            LocalSettings::ThisRun().*field.runValue = text;
        if (!field.property.empty())
            SetExternalProperty(fmt::format("{}{}", field.property, isPush ? "_push_api" : ""),
                                WithoutPrivateParts(text));
        if (field.key == "af_dp" || field.key == "deep_link_value") routines.Run(ApplyLinkValue(text));
    }
    if (!isPush || !isMarketing) return;
    AnalyticsSender::SendEvent(events::ApiChangedOrganic(GetScreenPath()));
    ReloadBooks();
}

void Attribution::ApplyAppOpened(const json::object& data) {
    if (Has(data, "link")) DeepLinks::Get().Add(TextOf(data, "link"));
    for (const char* const key : {"af_dp", "deep_link_value"})
        if (Has(data, key)) routines.Run(ApplyLinkValue(TextOf(data, key)));
    ReportAll(data);
}

Task<> Attribution::ApplyLinkValue(std::string value) {
    co_await Until(IsSubscriptionReady);
    const OrderedMap<std::string, std::string> parameters = ParseQuery(value);
    std::map<std::string, std::string> attributes;
    for (const auto& [name, text] : parameters) {
        if (IsPrivate(name) || name == "s_attributionId") continue;  // the ID of this installation stays
        attributes[name] = WithoutPrivateParts(text);
        SetExternalProperty(name, attributes[name]);
    }
    Memberships::Get().SetAttributes(attributes);
    WebIntegration::Get().Import(parameters);
}

// Also reports the player's first attribution, once.
Task<> Attribution::SendToMemberships(json::object data) {
    co_await Until(IsSubscriptionReady);
    AttributionClient& client = AttributionClient::Get();
    std::map<std::string, std::string> known = FilterKnownKeys(data);
    for (auto& [key, text] : known) text = WithoutPrivateParts(text);
    known["s_attributionId"] = client.Id();
    Memberships::Get().SetAttributes(known);
    client.SetCustomerUserId(SubscriptionService::CustomerId());
    if (!UserData::Get().commonData.attributionSetted.Set(true)) co_return;
    AnalyticsSender::SendEvent(events::FirstAttribution());
    AnalyticsSender::SendEvent(events::FirstAttributionSecond());
}

}  // namespace Quenvel
