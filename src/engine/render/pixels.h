#pragma once

#include <cairo.h>

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>

#include "engine/render/geometry.h"

namespace Quenvel {

// An image in Cairo's format: 0xAARRGGBB with premultiplied alpha, and no padding between the rows.
struct Pixels {
    int width = 0;
    int height = 0;
    bool isOpaque = false;
    std::shared_ptr<std::uint32_t> data;

    std::size_t Count() const { return static_cast<std::size_t>(width) * static_cast<std::size_t>(height); }
    static Pixels Make(int width, int height);     // transparent
    static Pixels Reserve(int width, int height);  // uninitialised
};

using DrawingFunction = std::function<void(cairo_t*)>;
void DrawOnto(const Pixels& pixels, const DrawingFunction& draw);
// Draws into a new, transparent image of this size.
Pixels DrawPixels(int width, int height, const DrawingFunction& draw);

// Multiplies each pixel by the color.
void TintPixels(std::span<std::uint32_t> pixels, Color tint);

// Each pixel of the result is the mean of `factor` x `factor` pixels.
Pixels ShrinkPixels(const Pixels& pixels, int factor);

// Approximates a Gaussian blur by three box blurs with a width of 2 * radius + 1.
void BlurPixels(Pixels& pixels, int radius);

}  // namespace Quenvel
