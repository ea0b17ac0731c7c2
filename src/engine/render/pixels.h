#pragma once

#include <cairo.h>

#include <cstdint>
#include <functional>
#include <memory>

namespace Quenvel {

// What a texture is filled with: 0xAARRGGBB, colours not multiplied by alpha, rows without gaps.
struct Pixels {
    int width = 0;
    int height = 0;
    bool isOpaque = false;
    std::shared_ptr<std::uint32_t> data;  // keeps whatever holds the memory

    // Takes over a finished drawing in CAIRO_FORMAT_ARGB32.
    static Pixels Take(cairo_surface_t* surface);
};

// Three passes of a box of 2 * radius + 1, near to a Gaussian, on colours multiplied by alpha.
void BlurPixels(std::uint32_t* data, int width, int height, int radius);

// Draws into new pixels of this size, on clear ground.
Pixels DrawPixels(int width, int height, const std::function<void(cairo_t*)>& draw, int blur = 0);

}  // namespace Quenvel
