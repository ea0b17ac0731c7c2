#pragma once

#include <string>
#include <vector>

namespace Quenvel {

// The place where the player is, for reports and as the source of what opens there. Slashes part its parts: the open
// book and the window in front of it, or the menu's tab when there is neither. No part stands twice.
std::string GetScreenPath();
// The same with repeated parts.
std::string GetScreenPathShort();
// The same without these parts.
std::string GetScreenPathWithout(const std::vector<std::string>& parts);

}  // namespace Quenvel
