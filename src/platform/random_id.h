#pragma once

#include <string>

namespace Quenvel {

// 64 hexadecimal digits that nobody can guess: good for identities and for secrets.
std::string RandomId();

// A name for one thing among many, such as "f81d4fae-7dec-41d0-a765-00a0c91e6bf6". No secret.
std::string NewGuid();

// Made when this device is first asked for it, then the same until the device's settings are wiped.
std::string LastingId(const char* settingsKey);

// The cloud's name for this copy of the game.
inline std::string InstallationId() { return LastingId("installation_id"); }

}  // namespace Quenvel
