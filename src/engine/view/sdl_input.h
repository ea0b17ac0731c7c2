#pragma once

#include <SDL2/SDL_events.h>

#include "engine/render/screen.h"
#include "engine/view/input.h"

namespace Quenvel {

// Passes touch, mouse, wheel and keyboard events to the input. Returns false for other events.
bool HandleInputEvent(const SDL_Event& event, Input& input, const Screen& screen);

}  // namespace Quenvel
