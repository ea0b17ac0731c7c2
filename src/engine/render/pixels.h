#pragma once

#include <cairo.h>

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>

#include "engine/render/geometry.h"

namespace Quenvel {

// A drawing as Cairo makes it: 0xAARRGGBB, colours multiplied by alpha, rows without gaps.
struct Pixels {
    int width = 0;
    int height = 0;
    bool isOpaque = false;
    std::shared_ptr<std::uint32_t> data;

    std::size_t Count() const { return static_cast<std::size_t>(width) * static_cast<std::size_t>(height); }
    static Pixels Make(int width, int height);     // clear
    static Pixels Reserve(int width, int height);  // with whatever the memory holds
};

using DrawingFunction = std::function<void(cairo_t*)>;
void DrawOnto(const Pixels& pixels, const DrawingFunction& draw);
// Draws into new pixels of this size, on clear ground.
Pixels DrawPixels(int width, int height, const DrawingFunction& draw);

// Multiplies the colours.
void TintPixels(std::span<std::uint32_t> pixels, Color tint);

// Each pixel becomes the mean of `factor` squared.
Pixels ShrinkPixels(const Pixels& pixels, int factor);

// Three passes of a box of 2 * radius + 1, near to a Gaussian.
void BlurPixels(Pixels& pixels, int radius);

}  // namespace Quenvel
