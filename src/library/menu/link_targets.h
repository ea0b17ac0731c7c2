#pragma once

#include <functional>
#include <string_view>

namespace Quenvel {

// Opens the place that a link into the game names. `next` is called once: when the player is through with it, or at
// once when there is no such place.
void OpenLinkTarget(std::string_view target, std::function<void()> next);

}  // namespace Quenvel
