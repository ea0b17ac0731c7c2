#pragma once

#include <SDL2/SDL_rect.h>

#include <cmath>

#include "engine/render/geometry.h"

namespace Quenvel {

// Maps one coordinate system to another, such as units to pixels or a picture to the page.
struct Transform {
    Vec right{1, 0};  // the result of one step to the right
    Vec down{0, 1};
    Vec origin;
    bool operator==(const Transform&) const = default;

    Vec Map(Vec point) const { return origin + right * point.x + down * point.y; }
    Transform operator*(const Transform& inner) const;
    bool IsUpright() const { return right.y == 0 && down.x == 0 && right.x > 0 && down.y > 0; }
    float Scale() const;
    // Whether the scale is zero, as at the beginning or end of some animations.
    bool IsFlat() const { return !(std::abs(right.x * down.y - right.y * down.x) > 1e-5f); }
    // Returns the pixels that a rect covers. If the transform isn't upright, this is the bounding box.
    SDL_Rect Area(const Rect& rect) const;
};

}  // namespace Quenvel
