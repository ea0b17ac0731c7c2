#pragma once

#include <ostream>

namespace Quenvel {

// Writes a Lua table of everything that layouts and story scripts can use: layout attributes, script commands, and the
// names of heroes, places, sounds and other content.
void PrintWords(std::ostream& out);

}  // namespace Quenvel
