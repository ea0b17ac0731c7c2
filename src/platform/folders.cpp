#include "platform/folders.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <pwd.h>
#include <spdlog/spdlog.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "engine/storage/files.h"

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

fs::path Home() {
    if (const char* const home = std::getenv("HOME"); home && *home) return home;
    const passwd* const user = getpwuid(getuid());
    return user ? user->pw_dir : "/";
}

fs::path UserFolder(const char* variable, const char* defaultFolder) {
    const char* const set = std::getenv(variable);
    return (set && fs::path(set).is_absolute() ? fs::path(set) : Home() / defaultFolder) / "quenvel";
}

fs::path CreatePrivate(const fs::path& folder) try {
    fs::create_directories(folder);
    fs::permissions(folder, fs::perms::owner_all);
    return folder;
} catch (const fs::filesystem_error& error) {
    throw Folders::Unusable(
        fmt::format("The game can't keep its data in {}: {}.", folder.string(), error.code().message()));
}

}  // namespace

Folders::Folders(const std::optional<fs::path>& parent)
    : device(CreatePrivate(parent ? fs::absolute(*parent) / "device"
                                  : UserFolder("XDG_DATA_HOME", ".local/share") / "device")),
      cloud(CreatePrivate(device.parent_path() / "cloud")),
      config(CreatePrivate(parent ? device.parent_path() / "config" : UserFolder("XDG_CONFIG_HOME", ".config"))) {
    lock = open(cloud.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;  // some network drives don't support locks
    close(lock);
    throw Unusable(fmt::format("The game is already running with the data in {}.", device.parent_path().string()));
}

Folders::~Folders() { close(lock); }

bool Folders::AreWritable() const {
    for (const fs::path& folder : {device, cloud, config}) try {
            const fs::path probe = folder / "probe";
            WriteFile(probe, std::string(16384, ' '));
            fs::remove(probe);
        } catch (const std::exception& error) {
            spdlog::error("Nothing can be written: {}", error.what());
            return false;
        }
    return true;
}

}  // namespace Quenvel
