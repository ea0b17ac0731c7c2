#include "engine/render/pixels.h"

#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

#include "engine/loop/jobs.h"

namespace Quenvel {

namespace {

constexpr std::size_t largePage = 2 << 20;

// Uses large memory pages: the first access to a page is slow, but no slower for a large one.
std::shared_ptr<void> MapClear(std::size_t bytes) {
    const std::size_t reserved = bytes + 2 * largePage;
    void* const start = mmap(nullptr, reserved, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (start == MAP_FAILED) throw std::bad_alloc();
    const std::size_t past = reinterpret_cast<std::uintptr_t>(start) % largePage;
    void* const data = static_cast<char*>(start) + (largePage - past) % largePage;
    madvise(data, (bytes + largePage / 2) / largePage * largePage, MADV_HUGEPAGE);
    return {data, [start, reserved](void*) { munmap(start, reserved); }};
}

Pixels Allocate(int width, int height, bool isClear) {
    Pixels pixels{width, height, false, nullptr};
    const std::size_t bytes = pixels.Count() * 4;
    std::shared_ptr<void> memory;
    if (bytes >= largePage / 2)
        memory = MapClear(bytes);
    else
        memory = {isClear ? std::calloc(bytes, 1) : std::malloc(bytes), std::free};
    if (!memory) throw std::bad_alloc();
    pixels.data = std::static_pointer_cast<std::uint32_t>(std::move(memory));
    return pixels;
}

}  // namespace

Pixels Pixels::Make(int width, int height) { return Allocate(width, height, true); }
Pixels Pixels::Reserve(int width, int height) { return Allocate(width, height, false); }

void DrawOnto(const Pixels& pixels, const DrawingFunction& draw) {
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface{
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data.get()), CAIRO_FORMAT_ARGB32,
                                            pixels.width, pixels.height, pixels.width * 4),
        cairo_surface_destroy};
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo{cairo_create(surface.get()), cairo_destroy};
    draw(cairo.get());
    cairo_surface_flush(surface.get());
}

Pixels DrawPixels(int width, int height, const DrawingFunction& draw) {
    Pixels pixels = Pixels::Make(width, height);
    DrawOnto(pixels, draw);
    return pixels;
}

namespace {

// The four channels of a pixel, for calculations with all of them at once.
using Channels = std::int32_t __attribute__((vector_size(16)));
using ChannelBytes = std::uint8_t __attribute__((vector_size(4)));

Channels ToChannels(std::uint32_t pixel) {
    ChannelBytes bytes;
    std::memcpy(&bytes, &pixel, 4);
    return __builtin_convertvector(bytes, Channels);
}
std::uint32_t ToPixel(Channels channels) {
    const ChannelBytes bytes = __builtin_convertvector(channels, ChannelBytes);
    std::uint32_t pixel = 0;
    std::memcpy(&pixel, &bytes, 4);
    return pixel;
}

// Calls `line` with each number from 0 to `count` - 1, on several threads. Each thread gets groups of adjacent lines.
void ForEachLine(int count, const std::function<void(int)>& line) {
    constexpr int groupSize = 32;
    Jobs::ParallelFor((count + groupSize - 1) / groupSize, [&](int part) {
        for (int i = part * groupSize; i < std::min(count, (part + 1) * groupSize); ++i) line(i);
    });
}

// Replaces each pixel by the mean of the pixels around it. `line` is a buffer for count + 2 * radius + 1 pixels.
void BlurLine(std::uint32_t* start, int count, int step, int radius, Channels* line) {
    for (int i = -radius; i <= count + radius; ++i)
        line[i + radius] = ToChannels(start[std::clamp(i, 0, count - 1) * step]);
    const int box = 2 * radius + 1;
    const int share = (1 << 16) / box;  // multiplying is faster than dividing
    Channels sum{};
    for (int i = 0; i < box; ++i) sum += line[i];
    for (int i = 0; i < count; ++i) {
        start[i * step] = ToPixel((sum * share + (1 << 15)) >> 16);
        sum += line[i + box] - line[i];
    }
}

}  // namespace

void TintPixels(std::span<std::uint32_t> pixels, Color tint) {
    // Multiply each possible value of a channel once instead of each pixel.
    std::array<std::array<std::uint32_t, 256>, 3> products;
    for (std::size_t channel = 0; channel < products.size(); ++channel)
        for (std::uint32_t value = 0; value < 256; ++value)
            products[channel][value] = (value * std::array{tint.b, tint.g, tint.r}[channel] + 127) / 255 << 8 * channel;
    for (std::uint32_t& pixel : pixels)
        pixel = (pixel & 0xff000000) | products[2][pixel >> 16 & 255] | products[1][pixel >> 8 & 255] |
                products[0][pixel & 255];
}

Pixels ShrinkPixels(const Pixels& pixels, int factor) {
    Pixels small = Pixels::Make((pixels.width + factor - 1) / factor, (pixels.height + factor - 1) / factor);
    ForEachLine(small.height, [&](int y) {
        std::uint32_t* to = small.data.get() + y * small.width;
        for (int x = 0; x < small.width; ++x) {
            const int w = std::min(factor, pixels.width - x * factor);
            const int h = std::min(factor, pixels.height - y * factor);
            const std::uint32_t* row = pixels.data.get() + y * factor * pixels.width + x * factor;
            std::uint32_t redAndBlue = 0;  // two channels are summed at once
            std::uint32_t green = 0;
            for (int i = 0; i < h; ++i, row += pixels.width)
                for (int j = 0; j < w; ++j) {
                    redAndBlue += row[j] & 0xff00ff;
                    green += row[j] >> 8 & 0xff00ff;
                }
            const auto count = static_cast<std::uint32_t>(w * h);
            const auto mean = [count](std::uint32_t sums, int shift) { return (sums >> shift & 0xffff) / count; };
            *to++ = mean(green, 16) << 24 | mean(redAndBlue, 16) << 16 | mean(green, 0) << 8 | mean(redAndBlue, 0);
        }
    });
    return small;
}

void BlurPixels(Pixels& pixels, int radius) {
    if (radius <= 0) return;
    const int width = pixels.width;
    const int height = pixels.height;
    const auto blur = [radius](std::uint32_t* start, int count, int step) {
        static thread_local std::vector<Channels> line;
        line.resize(static_cast<std::size_t>(count + 2 * radius + 1));
        for (int pass = 0; pass < 3; ++pass) BlurLine(start, count, step, radius, line.data());
    };
    ForEachLine(height, [&](int y) { blur(pixels.data.get() + y * width, width, 1); });
    ForEachLine(width, [&](int x) { blur(pixels.data.get() + x, height, width); });
}

}  // namespace Quenvel
