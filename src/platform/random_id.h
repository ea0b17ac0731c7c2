#pragma once

#include <string>

namespace Quenvel {

// Returns 64 random hexadecimal digits. They can't be guessed and are safe to use as a secret.
std::string RandomId();

// Returns a unique ID such as "f81d4fae-7dec-41d0-a765-00a0c91e6bf6". Don't use it as a secret.
std::string NewGuid();

// Creates an ID on first use. It stays the same until the device's settings are deleted.
std::string PersistentId(const char* settingsKey);

// Identifies this installation of the game in the cloud.
inline std::string InstallationId() { return PersistentId("installation_id"); }

}  // namespace Quenvel
