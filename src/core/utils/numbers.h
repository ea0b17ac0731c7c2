#pragma once

#include <cstdint>
#include <string>

namespace Quenvel {

std::string FormatNumber(std::int64_t number);  // 999, 1.5K, 250K, 1.2KK

// To the nearest multiple; halfway goes up: 6 and 5 give 5, 7 gives 10.
int RoundToStep(int value, int step);

}  // namespace Quenvel
