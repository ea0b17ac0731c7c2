#pragma once

#include <filesystem>

#include "app/game/game_process.h"

namespace Quenvel {

// Plays by itself from the first screen to the end of a chapter, as a new player without a window. Leaves a picture of
// each screen in the folder, and below `shapes` small ones of how it looks on a tablet, the usual phone and a long one.
// Prints how fast it was; gives the program's exit code.
int RunTour(const std::filesystem::path& pictures, GameOptions options);

}  // namespace Quenvel
