#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/current.h"

namespace Quenvel {

// Where things lie. All folders exist, only the user may look into them, and only one game at a time uses them.
class Folders : public Current<Folders> {
  public:
    // Below the user's data and configuration folders, or all of it below the folder given. Throws `InUse` when another
    // game runs there: each would overwrite what the other saves.
    explicit Folders(const std::optional<std::filesystem::path>& below = std::nullopt);
    ~Folders();
    class InUse : public std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // False on a full device.
    bool CanBeWritten() const;

    const std::filesystem::path device;  // the phone: settings, downloads, logs; wiping it is a reinstall
    const std::filesystem::path cloud;   // the servers: accounts, the players' tree, what was sent to them
    const std::filesystem::path config;  // the device's identity and secrets; survives a reinstall

  private:
    int lock = -1;  // ends with the process, however that ends
};

}  // namespace Quenvel
