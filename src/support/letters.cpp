#include "support/letters.h"

#include <SDL2/SDL_platform.h>

#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/logging/load_timing.h"
#include "core/version.h"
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

json::object ForDesk(const Letter& letter) {
    const std::string_view system = SDL_GetPlatform();
    return {{"email", letter.email},
            {"subject", fmt::format("Feedback from {} user", project)},
            {"message", letter.message.empty() ? "No message" : letter.message},
            {"project", project},
            {"cloud_id", CloudAccounts::Get().UserId()},
            {"subscription_user_id", *UserData::Get().subscriptionServiceUserId},
            {"build_version", applicationVersion},
            {"device_model", fmt::format("{}_{}", system, device)},
            {"os", system},
            {"revenue", Revenue()}};
}

json::object ForMail(const Letter& letter) {
    return {{"text", fmt::format("Device: {}, {}\nShop number: {}\nNumber: {}\nFrom: {}\n\n{}", SDL_GetPlatform(),
                                 device, *UserData::Get().subscriptionServiceUserId, CloudAccounts::Get().UserId(),
                                 letter.email, letter.message)}};
}

bool SaysSuccess(const std::string& answer) {
    const json::value response = ParseJson(answer);
    const json::value* const success = response.is_object() ? response.get_object().if_contains("success") : nullptr;
    return success && FromJson<bool>(*success);
}

}  // namespace

std::string Letters::Address() {
    return IsDeskEnabled() ? Config<EndpointsConfig>().supportDesk : Config<EndpointsConfig>().supportMail;
}

bool Letters::LooksLikeAddress(std::string_view email) {
    const std::size_t at = email.find('@');
    if (at == std::string_view::npos || at == 0 || email.find('@', at + 1) != std::string_view::npos) return false;
    const std::size_t dot = email.rfind('.');
    return email.size() <= 254 && dot != std::string_view::npos && dot > at + 1 && dot + 2 < email.size() &&
           std::ranges::none_of(email, [](unsigned char letter) { return letter <= ' '; });
}

std::vector<std::pair<std::string, std::string>> Letters::SentAlong() {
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

Task<bool> Letters::Send(Letter letter) {
    try {
        Task<bool> sending = IsDeskEnabled() ? SendToDesk(std::move(letter)) : SendByMail(std::move(letter));
        co_return co_await sending;
    } catch (const std::exception& error) {
        spdlog::error("A letter was not sent: {}", error.what());
        co_return false;
    }
}

Task<bool> Letters::SendByMail(Letter letter) {
    HttpHeaders headers{{"X-Project", std::string(project)}};
    const HttpResponse answer = co_await Post(Address(), ForMail(letter), std::move(headers));
    co_return answer.IsSuccess();
}

Task<bool> Letters::SendToDesk(Letter letter) {
    const std::string token = co_await CloudPlatformService::RefreshIdToken();
    if (token.empty()) throw std::runtime_error("nobody is signed in");
    HttpHeaders headers{{"Authorization", "Bearer " + token}};
    const HttpResponse answer = co_await Post(Address(), ForDesk(letter), std::move(headers));
    co_return answer.IsSuccess() && SaysSuccess(answer.body);
}

Task<HttpResponse> Letters::Post(std::string address, json::value body, HttpHeaders headers) {
    if (!address.starts_with("https://") && !StayOnDevice(address)) {
        spdlog::error("Letters don't go to \"{}\"", address);
        co_return HttpResponse{.failure = HttpResponse::Failure::Address};
    }
    headers.emplace_back("Content-Type", "application/json");
    HttpRequest request{.url = address, .method = "POST", .headers = std::move(headers), .body = ToJson(body)};
    LoadTimingTracker::StartTimerForPlace(address);
    HttpResponse answer = co_await Http::Get().Send(std::move(request));
    LoadTimingTracker::StopTimerForPlace(address, answer.IsSuccess() ? "" : "failed");
    if (!answer.IsSuccess()) spdlog::error("Post request failed: {}", answer.error);
    co_return answer;
}

}  // namespace Quenvel
