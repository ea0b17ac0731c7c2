#include "engine/render/pixels.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

namespace Quenvel {

Pixels Pixels::Make(int width, int height) {
    Pixels pixels{width, height, false, nullptr};
    auto* const data = static_cast<std::uint32_t*>(std::calloc(pixels.Count(), 4));
    if (!data) throw std::bad_alloc();
    pixels.data = {data, std::free};
    return pixels;
}

Pixels DrawPixels(int width, int height, const std::function<void(cairo_t*)>& draw) {
    Pixels pixels = Pixels::Make(width, height);
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface{
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data.get()), CAIRO_FORMAT_ARGB32,
                                            width, height, width * 4),
        cairo_surface_destroy};
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo{cairo_create(surface.get()), cairo_destroy};
    draw(cairo.get());
    cairo_surface_flush(surface.get());
    return pixels;
}

void BlurPixels(Pixels& pixels, int radius) {
    if (radius <= 0) return;
    const int width = pixels.width;
    const int height = pixels.height;
    using Bytes = std::array<std::uint8_t, 4>;
    std::vector<Bytes> line(static_cast<std::size_t>(std::max(width, height)));
    const int share = (1 << 16) / (2 * radius + 1);  // a product is quicker than dividing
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
                mean[part] = static_cast<std::uint8_t>((sum[part] * share + (1 << 15)) >> 16);
                sum[part] += at(i + radius + 1)[part] - at(i - radius)[part];
            }
            std::memcpy(start + i * step, &mean, 4);
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) blurLine(pixels.data.get() + y * width, width, 1);
        for (int x = 0; x < width; ++x) blurLine(pixels.data.get() + x, height, width);
    }
}

}  // namespace Quenvel
