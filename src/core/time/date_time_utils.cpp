#include "core/time/date_time_utils.h"

#include <limits>

#include "core/time/game_time_service.h"

namespace Quenvel {

DateTime DateTimeUtils::TruncateToSeconds(DateTime time) {
    return DateTime(std::chrono::floor<std::chrono::seconds>(time.SinceYearOne()));
}

DateTime DateTimeUtils::NextMidnight() { return GameTimeService::Now().Midnight().PlusDays(1); }

double DateTimeUtils::SecondsBetween(DateTime earlier, DateTime later) {
    return std::clamp(later.SecondsSince(earlier), 0.0, double{std::numeric_limits<int>::max()});
}

std::string TimeFormatUtils::FormatHoursMinutesSeconds(double seconds) {
    const auto whole = static_cast<long long>(seconds);
    return fmt::format("{}:{:02}:{:02}", whole / 3600, whole / 60 % 60, whole % 60);
}

std::string TimeFormatUtils::FormatMinutesSeconds(double seconds) {
    const auto whole = static_cast<long long>(seconds);
    return fmt::format("{}:{:02}", whole / 60, whole % 60);
}

}  // namespace Quenvel
