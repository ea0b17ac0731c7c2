#pragma once

#include <filesystem>
#include <optional>

#include "engine/current.h"

namespace Quenvel {

// Where things lie. All folders exist, and only the user may look into them.
class Folders : public Current<Folders> {
  public:
    // Below the user's data and configuration folders, or all of it below the folder given.
    explicit Folders(const std::optional<std::filesystem::path>& below = std::nullopt);

    const std::filesystem::path device;  // the phone: settings, downloads, logs; wiping it is a reinstall
    const std::filesystem::path cloud;   // the servers: accounts, the players' tree, what was sent to them
    const std::filesystem::path config;  // the device's identity and secrets; survives a reinstall
};

}  // namespace Quenvel
