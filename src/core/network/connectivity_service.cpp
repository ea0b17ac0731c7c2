#include "core/network/connectivity_service.h"

#include <algorithm>

#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/logging/load_timing.h"
#include "core/logging/logger.h"
#include "engine/net/http.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace {

constexpr double lookUpTimeout = 1;
constexpr double subscriptionTimeout = 150;

// Returns `nullopt` if the request fails or the URL is empty.
Task<std::optional<std::string>> Fetch(std::string url, std::string step) {
    if (url.empty() || !Http::Find()) co_return std::nullopt;
    LoadTimingTracker::StartTimerForPlace(step);
    const HttpResponse response = co_await Http::Get().Send({.url = std::move(url), .timeout = lookUpTimeout});
    LoadTimingTracker::StopTimerForPlace(step, "");
    if (!response.IsSuccess()) co_return std::nullopt;
    co_return response.body;
}

}  // namespace

bool ConnectivityService::HasInternet() { return !Http::Find() || Http::Get().IsReachable(); }

void ConnectivityService::LoadAddressInfo() {
    ConnectivityService& service = Get();
    if (!service.address && service.lookUp.IsDone()) service.lookUp = service.LookUp();
}

Task<> ConnectivityService::WaitForAddressLookup() {
    const Task<>& lookUp = Get().lookUp;
    co_await Until([&lookUp] { return lookUp.IsDone(); });
}

Task<> ConnectivityService::LookUp() {
    const EndpointsConfig& endpoints = Config<EndpointsConfig>();
    const std::optional<std::string> place = co_await Fetch(endpoints.addressLookup, "address lookup");
    IpResponseJson found;
    if (place) found = TryFromJson<IpResponseJson>(*place, "address lookup").value_or(IpResponseJson());
    if (found.ip.empty()) found.ip = Trim((co_await Fetch(endpoints.plainAddress, "plain address")).value_or(""));
    if (found.ip.empty() && found.country.empty()) co_return;
    address = found;
    AddressFound.Raise(found);
}

IpResponseJson ConnectivityService::Address() {
    ConnectivityService& service = Get();
    if (service.testerAddress)
        if (const std::optional<IpResponseJson> chosen = service.testerAddress()) return *chosen;
    LoadAddressInfo();
    return service.address.value_or(IpResponseJson());
}

bool ConnectivityService::IsSubscriptionRestrictedCountry() {
    return !RemoteConfigProvider::IsEnabled(keys::EnableIndianSubscription) && GetCountry() == "IN";
}

bool ConnectivityService::IsListedIpPrefix() {
    const std::vector<std::string>& listed = Config<EndpointsConfig>().listedPrefixes;
    if (listed.empty()) return false;
    const std::string ip = GetIp();
    return std::ranges::any_of(listed, [&](const std::string& prefix) { return ip.starts_with(prefix); });
}

bool ConnectivityService::IsCaliforniaNoticeDue() {
    return RemoteConfigProvider::IsEnabled(keys::EnableCaliforniaNoticeAtCollection) &&
           GetRegion().find("California") != std::string::npos;
}

void ConnectivityService::ShowNetworkErrorWindow(std::function<void()> retry, const std::string& source) {
    const auto& open = Get().openNetworkError;
    if (open)
        open(std::move(retry), source);
    else
        spdlog::error("There is no network, and no window to tell the player");
}

Task<bool> ConnectivityService::SubscribeEmail(std::string email) {
    const ConnectivityService& service = Get();
    const std::string url = Config<EndpointsConfig>().emailSubscription;
    // Never send the token over an unencrypted connection.
    if (!service.freshToken || !(url.starts_with("https://") || url.starts_with("local://"))) co_return false;
    try {
        const std::string token = co_await service.freshToken();
        HttpRequest request{
            .url = url,
            .method = "POST",
            .headers = {{"Authorization", "Bearer " + token}, {"Content-Type", "application/json"}},
            .body = ToJson(json::value{{"email", email}}),
            .timeout = subscriptionTimeout,
        };
        const HttpResponse response = co_await Http::Get().Send(std::move(request));
        if (!response.IsSuccess()) spdlog::error("Subscribing to the newsletter failed: {}", response.error);
        const auto says = [&](const char* state) { return response.body.find(state) != std::string::npos; };
        co_return response.IsSuccess() && (says(R"("subscribed")") || says(R"("already_subscribed")"));
    } catch (const std::exception& error) {
        spdlog::error("Subscribing to the newsletter failed: {}", error.what());
        co_return false;
    }
}

}  // namespace Quenvel
