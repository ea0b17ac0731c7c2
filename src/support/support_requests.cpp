#include "support/support_requests.h"

#include <SDL2/SDL_platform.h>

#include "core/config/remote_config_provider.h"
#include "core/game.h"
#include "core/game_config.h"
#include "core/logging/load_timing.h"
#include "core/version.h"
#include "engine/loop/shared.h"
#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view project = "Quenvel";
constexpr std::string_view device = "desktop";

bool IsDeskEnabled() { return RemoteConfigProvider::IsEnabled(keys::EnableSupportChat); }

// The sum of the player's purchases, rounded down and limited to the range of `int`.
std::string Revenue() {
    constexpr auto max = static_cast<float>(std::numeric_limits<int>::max());
    return fmt::format("{:.0f}",
                       std::trunc(std::clamp<float>(UserData::Get().purchasingData.totalPurchasesSum, 0, max)));
}

json::object ForDesk(const SupportRequest& request) {
    const std::string_view system = SDL_GetPlatform();
    return {{"email", request.email},
            {"subject", fmt::format("Feedback from {} user", project)},
            {"message", request.message.empty() ? "No message" : request.message},
            {"project", project},
            {"cloud_id", CloudAccounts::Get().UserId()},
            {"subscription_user_id", *UserData::Get().subscriptionServiceUserId},
            {"build_version", applicationVersion},
            {"device_model", fmt::format("{}_{}", system, device)},
            {"os", system},
            {"revenue", Revenue()}};
}

json::object ForMail(const SupportRequest& request) {
    return {{"text", fmt::format("Device: {}, {}\nShop number: {}\nNumber: {}\nFrom: {}\n\n{}", SDL_GetPlatform(),
                                 device, *UserData::Get().subscriptionServiceUserId, CloudAccounts::Get().UserId(),
                                 request.email, request.message)}};
}

// Requests in flight, by address and body.
struct RequestsInFlight : Shared<std::string, HttpResponse>, Singleton<RequestsInFlight> {};

Task<HttpResponse> SendOverHttp(HttpRequest request, std::string failure) {
    const std::string address = request.url;
    LoadTimingTracker::StartTimerForPlace(address);
    HttpResponse response = co_await Http::Get().Send(std::move(request));
    const bool isReported = !response.IsSuccess() && !failure.empty();
    LoadTimingTracker::StopTimerForPlace(address, isReported ? failure + response.error : "");
    if (!response.IsSuccess()) spdlog::error("Post request failed: {}", response.error);
    co_return response;
}

bool SaysSuccess(const std::string& body) {
    const json::value response = ParseJson(body);
    const json::value* const success = response.is_object() ? response.get_object().if_contains("success") : nullptr;
    return success && FromJson<bool>(*success);
}

}  // namespace

std::string SupportRequests::Address() {
    return IsDeskEnabled() ? Config<EndpointsConfig>().supportDesk : Config<EndpointsConfig>().supportMail;
}

bool SupportRequests::LooksLikeEmail(std::string_view email) {
    const std::size_t at = email.find('@');
    if (at == std::string_view::npos || at == 0 || email.find('@', at + 1) != std::string_view::npos) return false;
    const std::size_t dot = email.rfind('.');
    return email.size() <= 254 && dot != std::string_view::npos && dot > at + 1 && dot + 2 < email.size() &&
           std::ranges::none_of(email, [](unsigned char character) { return character <= ' '; });
}

std::vector<std::pair<std::string, std::string>> SupportRequests::SentAlong() {
    const std::string shopNumber = UserData::Get().subscriptionServiceUserId;
    std::vector<std::pair<std::string, std::string>> lines{
        {"TXT_SENT_NUMBER", CloudAccounts::Get().UserId()},
        {"TXT_SENT_SHOP_NUMBER", shopNumber.empty() ? "–" : shopNumber},
        {"TXT_SENT_DEVICE", fmt::format("{}, {}", SDL_GetPlatform(), device)}};
    if (!IsDeskEnabled()) return lines;
    lines.emplace_back("TXT_SENT_GAME", fmt::format("{} {}", project, applicationVersion));
    lines.emplace_back("TXT_SENT_SPENT", "$" + Revenue());
    return lines;
}

Task<bool> SupportRequests::Send(SupportRequest request) {
    try {
        Task<bool> sending = IsDeskEnabled() ? SendToDesk(std::move(request)) : SendByMail(std::move(request));
        co_return co_await sending;
    } catch (const std::exception& error) {
        spdlog::error("A support request was not sent: {}", error.what());
        co_return false;
    }
}

Task<bool> SupportRequests::SendByMail(SupportRequest request) {
    HttpHeaders headers{{"X-Project", std::string(project)}};
    const HttpResponse response = co_await Post(Address(), ForMail(request), std::move(headers));
    co_return response.IsSuccess();
}

Task<bool> SupportRequests::SendToDesk(SupportRequest request) {
    const std::string token = co_await CloudPlatformService::RefreshIdToken();
    if (token.empty()) throw std::runtime_error("nobody is signed in");
    HttpHeaders headers{{"Authorization", "Bearer " + token}};
    const HttpResponse response = co_await Post(Address(), ForDesk(request), std::move(headers));
    co_return response.IsSuccess() && SaysSuccess(response.body);
}

Task<HttpResponse> SupportRequests::Post(std::string address, json::value body, HttpHeaders headers,
                                         std::string failure) {
    if (!IsAllowed(address)) {
        spdlog::error("No support requests are sent to \"{}\"", address);
        co_return HttpResponse{.failure = HttpResponse::Failure::Address};
    }
    headers.emplace_back("Content-Type", "application/json");
    HttpRequest request{.url = address, .method = "POST", .headers = std::move(headers), .body = ToJson(body)};
    const std::string key = address + "\n" + request.body;
    co_return co_await RequestsInFlight::Get().Join(
        key, [&] { return SendOverHttp(std::move(request), std::move(failure)); });
}

}  // namespace Quenvel
