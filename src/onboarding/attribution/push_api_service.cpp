#include "onboarding/attribution/push_api_service.h"

#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/logging/load_timing.h"
#include "core/time/game_time_service.h"
#include "engine/net/http.h"
#include "onboarding/attribution/attribution.h"
#include "platform/attribution_client.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct AttributionFromPushApiJsonData {
    std::string CloudLink;
};
BOOST_DESCRIBE_STRUCT(AttributionFromPushApiJsonData, (), (CloudLink))

// The part of the servers' configuration file that only this service uses.
struct AttributionServer {
    static constexpr std::string_view file = "endpoints.json";
    std::string attribution;  // used unless the remote configuration has another address
};
BOOST_DESCRIBE_STRUCT(AttributionServer, (), (attribution))

struct ResponseData {
    std::string attribution_id;
    std::string data;  // a JSON object as text
};
BOOST_DESCRIBE_STRUCT(ResponseData, (), (attribution_id, data))

AttributionFromPushApiUserData& Record() { return UserData::Get().retentionData.attributionFromPushApiData; }

std::optional<json::object> Read(const std::string& response) {
    if (response.empty()) return std::nullopt;
    const auto all = FromJson<std::vector<ResponseData>>(response);
    if (all.empty() || all.front().data.empty()) return std::nullopt;
    const json::object data = ParseJson(all.front().data).as_object();
    return data.empty() ? std::nullopt : std::optional(data);
}

}  // namespace

bool PushAPIConversionDataService::IsDue() {
    constexpr double hour = 3600;
    const DateTime now = GameTimeService::Now();
    Stored<DateTime>& first = Record().dataFromPushApiFirstReceivedDate;
    if (*first == DateTime()) first.Set(now);
    return !UserData::Get().premiumData.isMarketing && !Record().dataFromPushApiReceived &&
           RemoteConfigProvider::IsEnabled(keys::EnableAttributionFromPushApi) && first->PlusSeconds(hour) >= now;
}

void PushAPIConversionDataService::UpdateConversionData(double timeout) {
    if (updating.IsDone() && IsDue()) updating = Update(AttributionClient::Id(), timeout);
}

Task<> PushAPIConversionDataService::UpdateConversionDataFromCheats(std::string id) {
    spdlog::info(
        "Condition met: premiumData.IsMarketing = {}, attributionId.IsNullOrEmpty() = {}, "
        "DataFromPushApiReceived = {}, IsConfigEnabled = {}",
        *UserData::Get().premiumData.isMarketing, AttributionClient::Id().empty(), *Record().dataFromPushApiReceived,
        RemoteConfigProvider::IsEnabled(keys::EnableAttributionFromPushApi));
    return Update(std::move(id), timeoutSeconds);
}

Task<> PushAPIConversionDataService::Update(std::string id, double timeout) {
    try {
        const std::optional<json::object> data = co_await Ask(id, timeout);
        spdlog::info("Our server has {}conversion data", data ? "" : "no ");
        if (!data) co_return;
        Record().dataFromPushApiReceived.Set(true);
        Attribution::Get().Apply(*data, Attribution::Source::PushApi);
    } catch (const std::exception& error) {
        Logger::LogError(*this, "requesting conversion data from our server failed: {}", error.what());
    }
}

Task<std::optional<json::object>> PushAPIConversionDataService::Ask(std::string id, double timeout) {
    std::string url =
        RemoteConfigProvider::GetOrDefault<AttributionFromPushApiJsonData>(keys::AttributionFromPushApiData).CloudLink;
    if (url.empty()) url = Config<AttributionServer>().attribution;
    // Never send the token unencrypted.
    if (id.empty() || !(url.starts_with("https://") || url.starts_with("local://"))) co_return std::nullopt;
    const std::string token = co_await CloudPlatformService::RefreshIdToken();
    HttpRequest request{.url = url,
                        .method = "POST",
                        .headers = {{"Authorization", "Bearer " + token}, {"Content-Type", "application/json"}},
                        .body = ToJson(json::value{{"attribution_id", id}}),
                        .timeout = timeout};
    LoadTimingTracker::StartTimerForPlace(url);
    const HttpResponse response = co_await Http::Get().Send(std::move(request));
    LoadTimingTracker::StopTimerForPlace(url, "");
    if (!response.IsSuccess()) {
        spdlog::warn("Post request failed: {}", response.error);
        co_return std::nullopt;
    }
    co_return Read(response.body);
}

}  // namespace Quenvel
