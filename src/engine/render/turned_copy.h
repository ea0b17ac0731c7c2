#pragma once

#include <SDL2/SDL_rect.h>

#include <span>

#include "engine/render/pixels.h"
#include "engine/render/transform.h"

namespace Quenvel {

// Lays pixels over others, turned as `place` says, with smooth sides. The outline is convex, in
// pixels of `from`; none: all of it.
void CopyTurnedPixels(const Pixels& from, const Pixels& to, const Transform& place, const SDL_Rect& clip, float opacity,
                      std::span<const Vec> outline);

}  // namespace Quenvel
