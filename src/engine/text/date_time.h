#pragma once

#include <chrono>
#include <compare>
#include <cstdint>

namespace Quenvel {

// What a clock on the wall shows: a date and a time without a zone, to 100 nanoseconds, from 0001-01-01 00:00:00 on.
class DateTime {
  public:
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

    constexpr DateTime() = default;
    constexpr explicit DateTime(Ticks sinceYearOne) : ticks(sinceYearOne) {}
    constexpr DateTime(int year, unsigned month, unsigned day, int hour = 0, int minute = 0, int second = 0)
        : ticks(std::chrono::sys_days(std::chrono::year(year) / month / day) - yearOne + std::chrono::hours(hour) +
                std::chrono::minutes(minute) + std::chrono::seconds(second)) {}

    static DateTime LocalNow();

    constexpr Ticks SinceYearOne() const { return ticks; }
    constexpr std::chrono::year_month_day Date() const {
        return std::chrono::floor<std::chrono::days>(std::chrono::sys_time<Ticks>(ticks + yearOne.time_since_epoch()));
    }
    constexpr DateTime Midnight() const { return DateTime(std::chrono::floor<std::chrono::days>(ticks)); }
    constexpr double SecondsSince(DateTime earlier) const {
        return std::chrono::duration<double>(ticks - earlier.ticks).count();
    }
    constexpr DateTime PlusSeconds(double seconds) const {
        return DateTime(ticks + std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(seconds)));
    }

    constexpr auto operator<=>(const DateTime&) const = default;

  private:
    static constexpr std::chrono::sys_days yearOne = std::chrono::year(1) / 1 / 1;
    Ticks ticks{0};
};

}  // namespace Quenvel
