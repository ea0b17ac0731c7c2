#include "support/rate_us.h"

namespace Quenvel {

std::optional<RateUsStep> AdvanceRateUs(int due, int chaptersRead) {
    if (due == 0) return RateUsStep{3, false};
    if (chaptersRead < due) return std::nullopt;
    if (due == 2 || due == 3) return RateUsStep{5, true};
    if (due == 5) return RateUsStep{9, true};
    return RateUsStep{chaptersRead + 5, true};
}

}  // namespace Quenvel
