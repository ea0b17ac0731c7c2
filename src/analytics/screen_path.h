#pragma once

#include <string>
#include <vector>

namespace Quenvel {

// Returns where the player is, for analytics and as the origin of windows that open there. The path consists of the
// open book and the top window, or of the menu's current tab if there is neither. Its parts are separated by slashes,
// and no part is repeated.
std::string GetScreenPath();
// The same, but parts may be repeated.
std::string GetScreenPathShort();
// The same without the given parts.
std::string GetScreenPathWithout(const std::vector<std::string>& parts);

}  // namespace Quenvel
