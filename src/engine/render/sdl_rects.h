#pragma once

#include <SDL2/SDL_rect.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace Quenvel {

// Helpers for SDL_Rect, an area in pixels.

inline bool operator==(const SDL_Rect& a, const SDL_Rect& b) { return SDL_RectEquals(&a, &b); }

inline bool Intersects(const SDL_Rect& a, const SDL_Rect& b) { return SDL_HasIntersection(&a, &b); }

inline SDL_Rect Intersection(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both;
    return SDL_IntersectRect(&a, &b, &both) ? both : SDL_Rect{a.x, a.y, 0, 0};
}

inline SDL_Rect Shrunk(const SDL_Rect& area, int by) {
    return {area.x + by, area.y + by, area.w - 2 * by, area.h - 2 * by};
}

inline int Round(float value) { return static_cast<int>(std::lround(value)); }
inline int RoundUp(float value) { return static_cast<int>(std::ceil(value)); }

// Returns the squares that contain the rounded corners of an area.
inline std::array<SDL_Rect, 4> Corners(const SDL_Rect& area, int radius) {
    const int right = area.x + area.w - radius;
    const int bottom = area.y + area.h - radius;
    return {{{area.x, area.y, radius, radius},
             {right, area.y, radius, radius},
             {area.x, bottom, radius, radius},
             {right, bottom, radius, radius}}};
}
inline int FittingRadius(const SDL_Rect& area, float radius) {
    return std::min({RoundUp(radius), area.w / 2, area.h / 2});
}

}  // namespace Quenvel
