#pragma once

#include <SDL2/SDL_events.h>

#include "engine/render/screen.h"
#include "engine/view/input.h"

namespace Quenvel {

// Hands fingers, mouse, wheel and keys of the window to the stage. False for events that mean something else.
bool TakeInputEvent(const SDL_Event& event, Input& input, const Screen& screen);

}  // namespace Quenvel
