#pragma once

#include <ostream>

namespace Quenvel {

// Writes a Lua table of the words that the game understands in what others write for it.
void PrintWords(std::ostream& out);

}  // namespace Quenvel
