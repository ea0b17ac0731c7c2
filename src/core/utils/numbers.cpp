#include "core/utils/numbers.h"

#include <fmt/format.h>

#include <cstdlib>

namespace Quenvel {

std::string FormatNumber(std::int64_t number) {
    if (number > 99'999) return FormatNumber(number / 1000) + "K";
    if (number < 1000) return std::to_string(number);
    const std::int64_t tenths = (number + 50) / 100;
    return tenths % 10 == 0 ? fmt::format("{}K", tenths / 10) : fmt::format("{}.{}K", tenths / 10, tenths % 10);
}

int RoundToStep(int value, int step) {
    if (step == 0) return 0;
    return value / step * step + (value % step >= step / 2 ? step : 0);
}

}  // namespace Quenvel
