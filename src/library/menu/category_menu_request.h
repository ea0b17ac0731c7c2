#pragma once

#include <functional>
#include <string>

#include "core/game.h"

namespace Quenvel {

// Books that the player wants to see at a glance: those of a row, or of a genre.
struct CategoryMenuRequest {
    std::string title;
    std::string key;
};

// Who can show them says how; without that no way leads there.
struct CategoryMenu {
    std::function<void(CategoryMenuRequest)> open;
};

}  // namespace Quenvel
