#pragma once

#include <string>

#include "engine/text/date_time.h"

namespace Quenvel::DateTimeUtils {

DateTime TruncateToSeconds(DateTime time);
// The next midnight in game time.
DateTime NextMidnight();

// Returns 0 if `later` is before `earlier`, which happens when the clock is set back. The result fits into an
// `int`, even if a date is damaged.
double SecondsBetween(DateTime earlier, DateTime later);

}  // namespace Quenvel::DateTimeUtils

namespace Quenvel::TimeFormatUtils {

std::string FormatHoursMinutesSeconds(double seconds);  // "26:03:04"
std::string FormatMinutesSeconds(double seconds);       // "3:04"

}  // namespace Quenvel::TimeFormatUtils
