#pragma once

struct SDL_Window;

namespace Quenvel {

// While somebody pulls at a window, its new room is black until the next frame, and what is there stays. Else X shows
// whatever lay behind the window.
void MakeGroundBlack(SDL_Window* window);

}  // namespace Quenvel
