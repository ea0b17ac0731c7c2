#pragma once

#include <SDL2/SDL_rect.h>

#include <cmath>

#include "engine/render/geometry.h"

namespace Quenvel {

// From one plane to another: from units to pixels, from a picture to the page.
struct Transform {
    Vec right{1, 0};  // where a step to the right leads
    Vec down{0, 1};
    Vec origin;
    bool operator==(const Transform&) const = default;

    Vec Map(Vec point) const { return origin + right * point.x + down * point.y; }
    Transform operator*(const Transform& inner) const;
    bool IsUpright() const { return right.y == 0 && down.x == 0 && right.x > 0 && down.y > 0; }
    float Scale() const;
    // Scaled to nothing, as things are at the beginning or end of a motion.
    bool IsFlat() const { return !(std::abs(right.x * down.y - right.y * down.x) > 1e-5f); }
    // The pixels that a rect covers: for upright ones exactly, else all that it may touch.
    SDL_Rect Area(const Rect& rect) const;
};

}  // namespace Quenvel
