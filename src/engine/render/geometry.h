#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace Quenvel {

// Positions and sizes are in units of the page. The origin is its upper left corner.
struct Vec {
    float x = 0;
    float y = 0;
    bool operator==(const Vec&) const = default;
    Vec operator+(Vec other) const { return {x + other.x, y + other.y}; }
    Vec operator-(Vec other) const { return {x - other.x, y - other.y}; }
    Vec operator*(float factor) const { return {x * factor, y * factor}; }
};

struct Rect {
    float x = 0;
    float y = 0;
    float w = 0;
    float h = 0;
    bool operator==(const Rect&) const = default;
    bool IsEmpty() const { return w <= 0 || h <= 0; }
    bool Contains(Vec point) const { return point.x >= x && point.y >= y && point.x < x + w && point.y < y + h; }
    Vec Middle() const { return {x + w / 2, y + h / 2}; }
    Rect Grown(float by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    Rect Intersection(const Rect& other) const {
        const float left = std::max(x, other.x);
        const float top = std::max(y, other.y);
        return {left, top, std::min(x + w, other.x + other.w) - left, std::min(y + h, other.y + other.h) - top};
    }
    Rect Union(const Rect& other) const {
        if (IsEmpty()) return other;
        if (other.IsEmpty()) return *this;
        const float left = std::min(x, other.x);
        const float top = std::min(y, other.y);
        return {left, top, std::max(x + w, other.x + other.w) - left, std::max(y + h, other.y + other.h) - top};
    }
};

struct Color {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;
    bool operator==(const Color&) const = default;

    // Parses "#rrggbb" or "#rrggbbaa". Logs any other text and returns white.
    static Color Parse(std::string_view text);
    static Color Between(Color from, Color to, float part);
};

}  // namespace Quenvel
