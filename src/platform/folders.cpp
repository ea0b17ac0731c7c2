#include "platform/folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

fs::path Home() {
    if (const char* const home = std::getenv("HOME"); home && *home) return home;
    const passwd* const user = getpwuid(getuid());
    return user ? user->pw_dir : "/";
}

fs::path UserFolder(const char* variable, const char* usual) {
    const char* const set = std::getenv(variable);
    return (set && fs::path(set).is_absolute() ? fs::path(set) : Home() / usual) / "quenvel";
}

fs::path Private(const fs::path& folder) {
    fs::create_directories(folder);
    fs::permissions(folder, fs::perms::owner_all);
    return folder;
}

}  // namespace

Folders::Folders(const std::optional<fs::path>& below)
    : device(Private(below ? fs::absolute(*below) / "device" : UserFolder("XDG_DATA_HOME", ".local/share") / "device")),
      cloud(Private(device.parent_path() / "cloud")),
      config(Private(below ? device.parent_path() / "config" : UserFolder("XDG_CONFIG_HOME", ".config"))) {}

}  // namespace Quenvel
