#pragma once

#include <string_view>

namespace Quenvel {

// The speed curve of a motion: `In` starts slowly, `Out` ends slowly, `Overshoot` goes a little too far first.
enum class Ease { Linear, In, Out, InOut, Overshoot, Swing, Bounce };

float Eased(Ease ease, float part);
Ease ParseEase(std::string_view name);  // "linear", "in", "out", "in_out", "overshoot", "swing", "bounce"

}  // namespace Quenvel
