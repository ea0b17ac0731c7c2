#pragma once

#include <cstdint>
#include <string>

namespace Quenvel {

std::string FormatNumber(std::int64_t number);  // 999, 1.5K, 250K, 1.2KK

// Rounds to a multiple of `step`, and up from half a step on: with a step of 5, 6 gives 5 and 7 gives 10.
int RoundToStep(int value, int step);

}  // namespace Quenvel
