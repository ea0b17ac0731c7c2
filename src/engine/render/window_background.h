#pragma once

struct SDL_Window;

namespace Quenvel {

// Until the next frame, the room that a resized window gains is black, and the rest stays as it was. Otherwise X shows
// whatever lay behind the window.
void SetBlackBackground(SDL_Window* window);

}  // namespace Quenvel
