#include "engine/render/pixels.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <vector>

namespace Quenvel {

Pixels Pixels::Take(cairo_surface_t* surface) {
    cairo_surface_flush(surface);
    Pixels pixels{cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface), true, nullptr};
    auto* data = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    pixels.data = {data, [surface](std::uint32_t*) { cairo_surface_destroy(surface); }};

    // 255 * 65536 / alpha, so that dividing by alpha is a product.
    static const auto inverse = [] {
        std::array<std::uint32_t, 256> table{};
        for (std::uint32_t alpha = 1; alpha < 256; ++alpha) table[alpha] = (255u * 65536 + alpha / 2) / alpha;
        return table;
    }();
    const std::size_t count = static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height);
    for (std::uint32_t* pixel = data; pixel != data + count; ++pixel) {
        const std::uint32_t alpha = *pixel >> 24;
        if (alpha == 255) continue;
        pixels.isOpaque = false;
        if (alpha == 0) continue;
        const auto divided = [factor = inverse[alpha]](std::uint32_t part) {
            return std::min(255u, (part * factor + 32768) >> 16);
        };
        *pixel =
            alpha << 24 | divided(*pixel >> 16 & 255) << 16 | divided(*pixel >> 8 & 255) << 8 | divided(*pixel & 255);
    }
    return pixels;
}

Pixels DrawPixels(int width, int height, const std::function<void(cairo_t*)>& draw, int blur) {
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface{
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy};
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo{cairo_create(surface.get()), cairo_destroy};
    draw(cairo.get());
    cairo_surface_flush(surface.get());
    if (blur > 0)
        BlurPixels(reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface.get())), width, height, blur);
    return Pixels::Take(cairo_surface_reference(surface.get()));
}

void BlurPixels(std::uint32_t* data, int width, int height, int radius) {
    if (radius <= 0) return;
    using Bytes = std::array<std::uint8_t, 4>;
    std::vector<Bytes> line(static_cast<std::size_t>(std::max(width, height)));
    const int box = 2 * radius + 1;
    const auto blurLine = [&](std::uint32_t* start, int count, int step) {
        for (int i = 0; i < count; ++i) std::memcpy(&line[static_cast<std::size_t>(i)], start + i * step, 4);
        const auto at = [&](int i) -> const Bytes& {
            return line[static_cast<std::size_t>(std::clamp(i, 0, count - 1))];
        };
        std::array<int, 4> sum{};
        for (int i = -radius; i <= radius; ++i)
            for (std::size_t part = 0; part < 4; ++part) sum[part] += at(i)[part];
        for (int i = 0; i < count; ++i) {
            Bytes mean;
            for (std::size_t part = 0; part < 4; ++part) {
                mean[part] = static_cast<std::uint8_t>((sum[part] + box / 2) / box);
                sum[part] += at(i + radius + 1)[part] - at(i - radius)[part];
            }
            std::memcpy(start + i * step, &mean, 4);
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) blurLine(data + y * width, width, 1);
        for (int x = 0; x < width; ++x) blurLine(data + x, height, width);
    }
}

}  // namespace Quenvel
