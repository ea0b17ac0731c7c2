#include "content/content_address.h"

#include <SDL2/SDL_filesystem.h>

#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "engine/net/url.h"
#include "userdata/cloud/cloud_platform_service.h"

namespace Quenvel {

namespace {

// The URL of the content that ships with the game, in a folder next to the executable.
const std::string& LocalContent() {
    static const std::string address = [] {
        char* const folder = SDL_GetBasePath();
        std::string url = FileUrl(std::filesystem::path(folder ? folder : "") / "content_server");
        SDL_free(folder);
        return url;
    }();
    return address;
}

}  // namespace

std::string ContentAddress(std::string_view folder, std::string_view fileName) {
    const std::string& server = Config<StorageConfig>().contentServer;
    return fmt::format("{}/{}/{}", server.empty() ? LocalContent() : server, EncodeUrlPart(folder),
                       EncodeUrlPart(fileName));
}

std::string ContentAddress(std::string_view address) {
    if (address.starts_with("https://") || address.starts_with("local://")) return std::string(address);
    if (address.find("://") != std::string_view::npos) return {};
    const std::size_t slash = address.find('/');
    return ContentAddress(address.substr(0, slash), slash == address.npos ? "" : address.substr(slash + 1));
}

std::string ContentFolder() { return CloudPlatformService::ContentVersion(); }

std::string AudioFolder() {
    using Folders = std::map<std::string, std::string>;
    return RemoteConfigProvider::GetOrDefault<Folders>(keys::MusicDataUrl)["AndroidFolder"];
}

}  // namespace Quenvel
