#pragma once

#include <string>

#include "engine/text/date_time.h"

namespace Quenvel::DateTimeUtils {

DateTime TruncateToSeconds(DateTime time);
// The next 0:00 of game time.
DateTime NextMidnight();

// A later clock may show an earlier time when it was set back: no span of the game is negative.
double SecondsBetween(DateTime earlier, DateTime later);

}  // namespace Quenvel::DateTimeUtils

namespace Quenvel::TimeFormatUtils {

std::string FormatHoursMinutesSeconds(double seconds);  // "26:03:04"
std::string FormatMinutesSeconds(double seconds);       // "3:04"

}  // namespace Quenvel::TimeFormatUtils
