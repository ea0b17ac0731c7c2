#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/current.h"

namespace Quenvel {

// The folders of the game's data. The constructor creates them, only the user can access them, and only one game can
// use them at a time.
class Folders : public Current<Folders> {
  public:
    // The folders are in `parent`, or else in the user's data and configuration folders. Throws `Unusable` if they
    // can't be created, or if another game is using them, as the two would overwrite each other's data.
    explicit Folders(const std::optional<std::filesystem::path>& parent = std::nullopt);
    ~Folders();
    class Unusable : public std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // False if the disk is full, for example.
    bool AreWritable() const;

    const std::filesystem::path device;  // the device's storage: settings, downloads, logs; a reinstall deletes it
    const std::filesystem::path cloud;   // the servers' storage: accounts, the players' data, everything sent to them
    const std::filesystem::path config;  // the device's identity and secrets; survives a reinstall

  private:
    int lock = -1;  // the system releases it when the process ends, even after a crash
};

}  // namespace Quenvel
