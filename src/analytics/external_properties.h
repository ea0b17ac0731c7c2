#pragma once

#include <string_view>

namespace Quenvel {

// Sets a user property that an ad or a link contains. It never replaces a value that the game itself has set
// for a property of this name. Invalid names are ignored.
void SetExternalProperty(std::string_view name, std::string_view value);

}  // namespace Quenvel
