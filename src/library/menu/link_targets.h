#pragma once

#include <functional>
#include <string_view>

namespace Quenvel {

// Opens the window or page that a deep link names. `next` is called once: when the player leaves it, or at once if the
// target is unknown.
void OpenLinkTarget(std::string_view target, std::function<void()> next);

}  // namespace Quenvel
