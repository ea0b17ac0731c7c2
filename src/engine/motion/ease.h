#pragma once

#include <string_view>

namespace Quenvel {

// How a change goes: `Out` arrives softly, `In` leaves softly, `Overshoot` goes a little too far first.
enum class Ease { Linear, In, Out, InOut, Overshoot, Swing, Bounce };

float Eased(Ease ease, float part);
Ease EaseNamed(std::string_view name);  // "linear", "in", "out", "in_out", "overshoot", "swing", "bounce"

}  // namespace Quenvel
