#include "engine/render/geometry.h"

#include <spdlog/spdlog.h>

#include <charconv>
#include <cmath>

namespace Quenvel {

Color Color::Parse(std::string_view text) {
    std::uint32_t value = 0;
    const bool hasAlpha = text.size() == 9;
    if (text.starts_with('#') && (text.size() == 7 || hasAlpha)) {
        const char* end = text.data() + text.size();
        const auto [read, error] = std::from_chars(text.data() + 1, end, value, 16);
        if (error == std::errc{} && read == end) {
            if (!hasAlpha) value = value << 8 | 255;
            const auto byte = [value](int shift) { return static_cast<std::uint8_t>(value >> shift); };
            return {byte(24), byte(16), byte(8), byte(0)};
        }
    }
    spdlog::warn("\"{}\" isn't a color: expected #rrggbb or #rrggbbaa", text);
    return {};
}

Color Color::Between(Color from, Color to, float part) {
    const auto mix = [part](std::uint8_t a, std::uint8_t b) {
        return static_cast<std::uint8_t>(std::lround(static_cast<float>(a) + static_cast<float>(b - a) * part));
    };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace Quenvel
