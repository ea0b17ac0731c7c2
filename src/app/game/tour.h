#pragma once

#include <filesystem>

#include "app/game/game_process.h"

namespace Quenvel {

// Plays the game automatically and without a window, as a new player, up to the end of a chapter. Saves a picture of
// each screen to the folder, and to its subfolder `shapes` small ones for a tablet, a usual phone and a long phone.
// Prints performance figures, and returns the program's exit code.
int RunTour(const std::filesystem::path& pictures, GameOptions options);

}  // namespace Quenvel
