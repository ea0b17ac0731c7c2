#pragma once

struct SDL_Window;

namespace Quenvel {

// When the window is enlarged, its new parts are black until the next frame and the rest is kept. Otherwise, X would
// show what was behind the window.
void SetBlackBackground(SDL_Window* window);

}  // namespace Quenvel
