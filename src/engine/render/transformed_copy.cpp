#include "engine/render/transformed_copy.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace Quenvel {

namespace {

// Multiplies a pixel by share / 256, two channels at a time.
std::uint32_t Multiply(std::uint32_t pixel, std::uint32_t share) {
    return ((pixel & 0xff00ff) * share >> 8 & 0xff00ff) | ((pixel >> 8 & 0xff00ff) * share & 0xff00ff00);
}

// Interpolates between four neighbouring pixels. The coordinates are in 1/65536 of a pixel.
std::uint32_t Sample(const Pixels& from, int x, int y) {
    x = std::clamp(x, 0, (from.width - 1) << 16);
    y = std::clamp(y, 0, (from.height - 1) << 16);
    const std::uint32_t* const upper = from.data.get() + (y >> 16) * from.width + (x >> 16);
    const std::uint32_t* const lower = (y >> 16) + 1 < from.height ? upper + from.width : upper;
    const int next = (x >> 16) + 1 < from.width ? 1 : 0;
    const auto right = static_cast<std::uint32_t>(x >> 8 & 255);
    const auto down = static_cast<std::uint32_t>(y >> 8 & 255);
    const std::uint32_t both = right * down >> 8;
    const std::array<std::uint32_t, 4> shares{256 - right - down + both, right - both, down - both, both};
    const std::array<std::uint32_t, 4> pixels{upper[0], upper[next], lower[0], lower[next]};
    std::uint32_t redAndBlue = 0x800080;
    std::uint32_t alphaAndGreen = 0x800080;
    for (std::size_t i = 0; i < 4; ++i) {
        redAndBlue += (pixels[i] & 0xff00ff) * shares[i];
        alphaAndGreen += (pixels[i] >> 8 & 0xff00ff) * shares[i];
    }
    return (redAndBlue >> 8 & 0xff00ff) | (alphaAndGreen & 0xff00ff00);
}

void Blend(std::uint32_t color, std::uint32_t share, std::uint32_t& pixel) {
    if (share < 256) color = Multiply(color, share);
    const std::uint32_t behind = 255 - (color >> 24);
    pixel = behind == 0 ? color : color + Multiply(pixel, behind + (behind >> 7));
}

// The horizontal extent of a convex shape at one height.
struct Span {
    float begin = 1e9f;
    float end = -1e9f;
};
Span SpanAt(const std::vector<Vec>& shape, float y) {
    Span span;
    Vec last = shape.back();
    for (const Vec& point : shape) {
        if ((last.y <= y) != (point.y <= y)) {
            const float x = last.x + (point.x - last.x) * (y - last.y) / (point.y - last.y);
            span = {std::min(span.begin, x), std::max(span.end, x)};
        }
        last = point;
    }
    return span;
}

// Calculates how much of each pixel in a row is covered by a convex shape. Uses four lines per row, so that slanted
// edges are smooth.
struct Coverage {
    Coverage(const std::vector<Vec>& shape, int row) {
        for (std::size_t i = 0; i < lines.size(); ++i) {
            lines[i] = SpanAt(shape, static_cast<float>(row) + (static_cast<float>(i) + 0.5f) / 4);
            partly = {std::min(partly.begin, lines[i].begin), std::max(partly.end, lines[i].end)};
            wholly = {std::max(wholly.begin, lines[i].begin), std::min(wholly.end, lines[i].end)};
        }
    }
    float Of(int column) const {
        const float at = static_cast<float>(column);
        float sum = 0;
        for (const Span& line : lines)
            sum += std::clamp(std::min(at + 1, line.end) - std::max(at, line.begin), 0.f, 1.f);
        return sum / 4;
    }

    std::array<Span, 4> lines;
    Span partly;
    Span wholly{-1e9f, 1e9f};
};

}  // namespace

void CopyTransformedPixels(const Pixels& from, const Pixels& to, const Transform& transform, const SDL_Rect& clip,
                           float opacity, std::span<const Vec> outline) {
    const float w = static_cast<float>(from.width);
    const float h = static_cast<float>(from.height);
    const std::array<Vec, 4> whole{{{0, 0}, {w, 0}, {w, h}, {0, h}}};
    std::vector<Vec> shape;
    for (const Vec& point : outline.empty() ? std::span<const Vec>(whole) : outline)
        shape.push_back(transform.Map(point));

    // The inverse transform, from pixels of `to` to pixels of `from`.
    const float area = transform.right.x * transform.down.y - transform.right.y * transform.down.x;
    const Vec stepX{transform.down.y / area, -transform.right.y / area};
    const Vec stepY{-transform.down.x / area, transform.right.x / area};
    const auto fixed = [](float value) {
        return static_cast<int>(std::lround(std::clamp(value, -32e3f, 32e3f) * 65536));
    };

    const auto [highest, lowest] = std::ranges::minmax(shape, {}, &Vec::y);
    const int top = std::max(clip.y, static_cast<int>(std::floor(highest.y)));
    const int bottom = std::min(clip.y + clip.h, static_cast<int>(std::ceil(lowest.y)));
    const auto strength = static_cast<std::uint32_t>(std::lround(std::clamp(opacity, 0.f, 1.f) * 256));
    for (int y = top; y < bottom; ++y) {
        const Coverage covered(shape, y);
        const int left = std::max(clip.x, static_cast<int>(std::floor(std::min(covered.partly.begin, 1e6f))));
        const int right = std::min(clip.x + clip.w, static_cast<int>(std::ceil(std::max(covered.partly.end, -1e6f))));
        const Vec middle{static_cast<float>(left) + 0.5f - transform.origin.x,
                         static_cast<float>(y) + 0.5f - transform.origin.y};
        const Vec start = stepX * middle.x + stepY * middle.y - Vec{0.5f, 0.5f};
        int x = left;
        int sourceX = fixed(start.x);
        int sourceY = fixed(start.y);
        const int nextX = fixed(stepX.x);
        const int nextY = fixed(stepX.y);
        std::uint32_t* pixel = to.data.get() + y * to.width + left;
        const int begin =
            std::clamp(static_cast<int>(std::ceil(std::min(covered.wholly.begin, 1e6f))), left, std::max(left, right));
        const int end = std::clamp(static_cast<int>(std::floor(std::max(covered.wholly.end, -1e6f))), begin,
                                   std::max(begin, right));
        const auto draw = [&](int last, const auto& share) {
            for (; x < last; ++x, ++pixel, sourceX += nextX, sourceY += nextY)
                Blend(Sample(from, sourceX, sourceY), share(), *pixel);
        };
        const auto atEdge = [&] { return static_cast<std::uint32_t>(static_cast<float>(strength) * covered.Of(x)); };
        draw(begin, atEdge);
        draw(end, [strength] { return strength; });
        draw(right, atEdge);
    }
}

}  // namespace Quenvel
