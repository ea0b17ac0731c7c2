#pragma once

#include <algorithm>
#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Quenvel {

// A date and time without a time zone, in steps of 100 nanoseconds. The default value is the earliest one, 0001-01-01
// 00:00:00.
class DateTime {
  public:
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

    constexpr DateTime() = default;
    constexpr explicit DateTime(Ticks sinceYearOne) : ticks(sinceYearOne) {}
    constexpr DateTime(int year, unsigned month, unsigned day, int hour = 0, int minute = 0, int second = 0)
        : ticks(std::chrono::sys_days(std::chrono::year(year) / month / day) - yearOne + std::chrono::hours(hour) +
                std::chrono::minutes(minute) + std::chrono::seconds(second)) {}

    static DateTime LocalNow();
    // Parses "2024-03-05 14:07:09Z" or "2024-03-05T14:07:09.5+02:00". Ignores the fraction and the time zone. A date
    // without a time means midnight.
    static std::optional<DateTime> Parse(std::string_view text);
    // Ignores the top two bits, which are flags in older data. Returns the earliest date if the count is out of range.
    static constexpr DateTime FromTicks(std::int64_t count) {
        const DateTime date{Ticks(count & 0x3FFF'FFFF'FFFF'FFFF)};
        return date < DateTime(10000, 1, 1) ? date : DateTime();
    }

    constexpr Ticks SinceYearOne() const { return ticks; }
    constexpr std::chrono::year_month_day Date() const {
        return std::chrono::floor<std::chrono::days>(std::chrono::sys_time<Ticks>(ticks + yearOne.time_since_epoch()));
    }
    constexpr std::chrono::weekday WeekDay() const { return std::chrono::weekday(std::chrono::sys_days(Date())); }
    constexpr int DayOfYear() const { return DaysSince(DateTime(int(Date().year()), 1, 1)) + 1; }

    std::string ToText() const { return Format("yyyy-MM-dd HH:mm:ssZ"); }
    // Replaces y, M, d, H, h (12-hour clock), m and s. A repeated letter pads the number with zeros to that length, but
    // "yy" is the year with two digits. Copies everything else.
    std::string Format(std::string_view pattern) const;

    constexpr DateTime Midnight() const { return DateTime(std::chrono::floor<std::chrono::days>(ticks)); }
    constexpr double SecondsSince(DateTime earlier) const {
        return std::chrono::duration<double>(ticks - earlier.ticks).count();
    }
    // Calendar days between the two dates: 1 from any time yesterday to any time today.
    constexpr int DaysSince(DateTime earlier) const {
        return static_cast<int>((Midnight().ticks - earlier.Midnight().ticks) / std::chrono::days(1));
    }
    constexpr bool IsSameDay(DateTime other) const { return Midnight() == other.Midnight(); }
    constexpr DateTime PlusDays(int days) const { return PlusSeconds(days * 86400.0); }
    // Uses the last day of the new month if that month is too short.
    constexpr DateTime PlusMonths(int months) const {
        const std::chrono::year_month_day date = Date();
        const std::chrono::year_month month = date.year() / date.month() + std::chrono::months(months);
        const std::chrono::day last = (month / std::chrono::last).day();
        const std::chrono::sys_days day = month / std::min(date.day(), last);
        return DateTime(day - yearOne + (ticks - Midnight().ticks));
    }
    // Dates stay within the years 1 to 9999, because a configured duration may be a huge number that means "forever".
    constexpr DateTime PlusSeconds(double seconds) const {
        constexpr double max = 4e11;  // longer than all these years, but not too long for `Ticks`
        const std::chrono::duration<double> limited(std::clamp(seconds, -max, max));
        return std::clamp(DateTime(ticks + std::chrono::duration_cast<Ticks>(limited)), DateTime(),
                          DateTime(9999, 12, 31));
    }

    constexpr Ticks operator-(DateTime earlier) const { return ticks - earlier.ticks; }
    constexpr auto operator<=>(const DateTime&) const = default;

  private:
    static constexpr std::chrono::sys_days yearOne = std::chrono::year(1) / 1 / 1;
    Ticks ticks{0};
};

}  // namespace Quenvel
