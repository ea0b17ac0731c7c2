#pragma once

#include <SDL2/SDL_rect.h>

#include <span>

#include "engine/render/pixels.h"
#include "engine/render/transform.h"

namespace Quenvel {

// Draws one image over another, possibly rotated and with smooth edges. The outline is convex and in pixels of `from`;
// if it is empty, the whole image is drawn.
void CopyTransformedPixels(const Pixels& from, const Pixels& to, const Transform& transform, const SDL_Rect& clip,
                           float opacity, std::span<const Vec> outline);

}  // namespace Quenvel
