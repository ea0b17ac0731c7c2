#pragma once

#include <cmath>
#include <cstdint>
#include <string>

namespace Quenvel {

constexpr int wavRate = 44100;

// Returns a WAV file with a steady tone, loud but below full scale.
inline std::string Wav(double seconds, int channels, int hertz = 200) {
    const auto frames = static_cast<std::uint32_t>(seconds * wavRate);
    std::string bytes;
    const auto add = [&bytes](auto... numbers) {
        (bytes.append(reinterpret_cast<const char*>(&numbers), sizeof(numbers)), ...);
    };
    const auto size = static_cast<std::uint32_t>(frames * 2 * static_cast<std::uint32_t>(channels));
    const auto frameSize = static_cast<std::uint16_t>(channels * 2);
    bytes += "RIFF";
    add(size + 36);
    bytes += "WAVEfmt ";
    add(std::uint32_t{16}, std::uint16_t{1}, static_cast<std::uint16_t>(channels), std::uint32_t{wavRate},
        std::uint32_t{wavRate} * frameSize, frameSize, std::uint16_t{16});
    bytes += "data";
    add(size);
    for (std::uint32_t i = 0; i < frames; ++i)
        for (int channel = 0; channel < channels; ++channel)
            add(static_cast<std::int16_t>(20000 * std::sin(2 * M_PI * hertz * i / wavRate)));
    return bytes;
}

}  // namespace Quenvel
