#pragma once

#include <string_view>

namespace Quenvel {

// Something that an advertisement or a link says of the player. The game's own properties keep their values; a name
// that is none is passed over.
void SetOutsideProperty(std::string_view name, std::string_view value);

}  // namespace Quenvel
