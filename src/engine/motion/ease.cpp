#include "engine/motion/ease.h"

#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string>
#include <utility>

namespace Quenvel {

float Eased(Ease ease, float part) {
    const float left = 1 - part;
    switch (ease) {
        case Ease::Linear: return part;
        case Ease::In: return part * part;
        case Ease::Out: return 1 - left * left * left;
        case Ease::InOut: return part < 0.5f ? 4 * part * part * part : 1 - 4 * left * left * left;
        case Ease::Overshoot: return 1 - left * left * (2.3f * left - 1.3f);
        case Ease::Swing: return (1 - std::cos(part * std::numbers::pi_v<float>)) / 2;
        case Ease::Bounce: {
            constexpr float steepness = 7.5625f;
            for (const auto [end, middle, floor] : {std::array{1 / 2.75f, 0.f, 0.f},
                                                    {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                                                    {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}})
                if (part < end) return steepness * (part - middle) * (part - middle) + floor;
            const float last = part - 2.625f / 2.75f;
            return steepness * last * last + 0.984375f;
        }
    }
    return part;
}

Ease ParseEase(std::string_view name) {
    for (const auto& [known, ease] : {std::pair{"linear", Ease::Linear},
                                      {"in", Ease::In},
                                      {"out", Ease::Out},
                                      {"in_out", Ease::InOut},
                                      {"overshoot", Ease::Overshoot},
                                      {"swing", Ease::Swing},
                                      {"bounce", Ease::Bounce}})
        if (name == known) return ease;
    throw std::invalid_argument("no such ease: " + std::string(name));
}

}  // namespace Quenvel
