#include "engagement/email_subscription.h"

#include <glib.h>

#include <algorithm>

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "engine/text/strings.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

BOOST_DESCRIBE_STRUCT(EmailSubscription::EmailSubscriptionJsonData, (), (DiamondsReward, GiveReward))

namespace {

constexpr int maxRefusals = 5;

bool IsLatin(char character) { return std::isalpha(static_cast<unsigned char>(character)); }
bool IsDigit(char character) { return character >= '0' && character <= '9'; }

// Accepts letters and digits of any script, hyphens, and punctuation that joins words, such as `_`.
bool IsWord(std::string_view text) {
    if (!g_utf8_validate(text.data(), static_cast<gssize>(text.size()), nullptr)) return false;
    for (const char* at = text.data(); at < text.data() + text.size(); at = g_utf8_next_char(at)) {
        const gunichar character = g_utf8_get_char(at);
        if (!g_unichar_isalpha(character) && !g_unichar_isdigit(character) && character != '-' &&
            g_unichar_type(character) != G_UNICODE_CONNECT_PUNCTUATION)
            return false;
    }
    return true;
}

// Accepts `ann`, `ann.lee` and `a`, but not a single digit.
bool IsName(std::string_view name) {
    const std::vector<std::string> parts = Split(name, '.');
    const bool areWords =
        std::ranges::all_of(parts, [](const std::string& part) { return !part.empty() && IsWord(part); });
    return areWords && (parts.size() > 1 || CountCharacters(name) > 1 || IsLatin(name[0]));
}

bool IsIpAddress(const std::vector<std::string>& parts) {
    return parts.size() == 4 && std::ranges::all_of(parts, [](const std::string& part) {
               return !part.empty() && part.size() <= 3 && std::ranges::all_of(part, IsDigit) && std::stoi(part) <= 255;
           });
}

bool IsDomain(const std::vector<std::string>& labels) {
    if (labels.size() < 2) return false;
    const std::string& top = labels.back();
    return top.size() >= 2 && top.size() <= 4 && std::ranges::all_of(top, IsLatin) &&
           std::all_of(labels.begin(), labels.end() - 1, [](const std::string& label) {
               return CountCharacters(label) > 1 && IsLatin(label[0]) && IsWord(label);
           });
}

}  // namespace

EmailSubscription::EmailSubscriptionJsonData EmailSubscription::Data() {
    return RemoteConfigProvider::GetOrDefault<EmailSubscriptionJsonData>(keys::EmailSubscriptionData);
}

bool EmailSubscription::CanBeShown() {
    return RemoteConfigProvider::IsEnabled(keys::EnableEmailSubscription) &&
           RemoteConfigProvider::Get<EmailSubscriptionJsonData>(keys::EmailSubscriptionData) &&
           !UserData::Get().offerData.emailSubscriptionUsed;
}

bool EmailSubscription::StaysOnDevice() { return Config<EndpointsConfig>().emailSubscription.starts_with("local://"); }

bool EmailSubscription::IsValidEmail(std::string_view address) {
    constexpr std::size_t minLength = 5;
    return address.size() >= minLength && LooksLikeEmail(address) && !Get().refusedAddresses.contains(address);
}

bool EmailSubscription::LooksLikeEmail(std::string_view text) {
    constexpr std::size_t maxLength = 254;
    const std::size_t at = text.find('@');
    if (text.size() > maxLength || at == std::string_view::npos || at == 0) return false;
    const std::vector<std::string> domain = Split(text.substr(at + 1), '.');
    return IsName(text.substr(0, at)) && (IsIpAddress(domain) || IsDomain(domain));
}

void EmailSubscription::Accept(const std::string& address) {
    Finish();
    UserData::Get().retentionData.userMail.Set(address);
    EventsManager::Get().Publish(EmailSubscribedEvent{address});
}

bool EmailSubscription::Refuse(const std::string& address) {
    Get().refusedAddresses.insert(address);
    Stored<int>& refusals = UserData::Get().offerData.subscriptionEmailFailedCounter;
    refusals.Add(1);
    if (refusals < maxRefusals) return false;
    Finish();
    return true;
}

// Ends the offer and gives the reward in the same frame, so that neither is saved without the other.
void EmailSubscription::Finish() {
    const Outcome outcome = RewardToShow();
    if (UserData::Get().offerData.emailSubscriptionUsed.Set(true))
        RewardService::Get().GrantRewards(outcome.rewards, {.analytics = outcome.analytics, .once = "email"});
}

Outcome EmailSubscription::RewardToShow() {
    const EmailSubscriptionJsonData data = Data();
    Outcome outcome{.analytics = {"email", GetScreenPath(), ""}, .showWindow = true};
    if (data.GiveReward) outcome.rewards = {RewardFactory::CreateDiamonds(data.DiamondsReward)};
    return outcome;
}

}  // namespace Quenvel
