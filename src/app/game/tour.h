#pragma once

#include <filesystem>

#include "app/game/game_process.h"

namespace Quenvel {

// Plays by itself from the first screen to the end of a chapter, as a new player without a window, and leaves a picture
// of each screen in the folder. Prints how fast it was; gives the program's exit code.
int RunTour(const std::filesystem::path& pictures, GameOptions options);

}  // namespace Quenvel
