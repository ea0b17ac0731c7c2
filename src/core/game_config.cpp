#include "core/game_config.h"

#include <spdlog/spdlog.h>

#include "core/config/remote_config_provider.h"
#include "engine/storage/files.h"
#include "platform/folders.h"

namespace Quenvel {

json::object Detail::ReadConfigFile(std::string_view name) {
    json::object merged;
    std::vector<std::filesystem::path> folders{Game::Content() / "config"};
    if (const Folders* const user = Folders::Find()) folders.push_back(user->config);
    for (const std::filesystem::path& folder : folders) try {
            const std::optional<std::string> text = ReadFile(folder / name);
            if (!text) continue;
            const json::value members = ParseJson(*text);
            for (const auto& [key, value] : members.as_object()) merged[key] = value;
        } catch (const std::exception& error) {
            spdlog::error("{}: {}", (folder / name).string(), error.what());
        }
    return merged;
}

std::string LegalLinks::PrivacyPolicy() {
    return RemoteConfigProvider::GetOrDefault<std::string>(keys::PrivacyPolicyUrl);
}
std::string LegalLinks::TermsOfUse() { return RemoteConfigProvider::GetOrDefault<std::string>(keys::TermsOfUseUrl); }
std::string LegalLinks::SubscriptionTerms() {
    return RemoteConfigProvider::GetOrDefault<std::string>(keys::SubscriptionTermsUrl);
}
std::string LegalLinks::CaliforniaNoticeAtCollection() {
    return RemoteConfigProvider::GetOrDefault<std::string>(keys::CaliforniaNoticeUrl);
}

}  // namespace Quenvel
