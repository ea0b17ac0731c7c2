#include "engine/text/date_time.h"

#include <fmt/format.h>

#include <array>
#include <ctime>

#include "engine/text/strings.h"

namespace Quenvel {

DateTime DateTime::LocalNow() {
    const std::time_t now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    std::tm local{};
    localtime_r(&now, &local);
    return DateTime(local.tm_year + 1900, static_cast<unsigned>(local.tm_mon + 1), static_cast<unsigned>(local.tm_mday),
                    local.tm_hour, local.tm_min, local.tm_sec);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    text = Trim(text);
    // The separators before the year (none), month, day, hour, minute and second.
    constexpr std::string_view separators = " --T::";
    std::array<int, 6> parts{};
    std::size_t position = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (i == 3 && position == text.size()) break;
        if (i == 5 && (position == text.size() || text[position] != ':')) break;
        if (i > 0) {
            const bool isSeparator =
                position < text.size() && (text[position] == separators[i] || (i == 3 && text[position] == ' '));
            if (!isSeparator) return std::nullopt;
            ++position;
        }
        const std::string_view digits = text.substr(position, i == 0 ? 4 : 2);
        if (digits.size() != (i == 0 ? 4 : 2) || digits.find_first_not_of("0123456789") != std::string_view::npos)
            return std::nullopt;
        parts[i] = *ParseInt(digits);
        position += digits.size();
    }
    const auto [year, month, day, hour, minute, second] = parts;
    const std::chrono::year_month_day date = std::chrono::year(year) / month / day;
    if (year < 1 || !date.ok() || hour > 23 || minute > 59 || second > 59) return std::nullopt;
    return DateTime(year, unsigned(date.month()), unsigned(date.day()), hour, minute, second);
}

std::string DateTime::Format(std::string_view pattern) const {
    const std::chrono::year_month_day date = Date();
    const std::chrono::hh_mm_ss time(std::chrono::floor<std::chrono::seconds>(ticks - Midnight().ticks));
    const auto number = [&](char letter) -> std::optional<int> {
        const int hour = static_cast<int>(time.hours().count());
        switch (letter) {
            case 'y': return int(date.year());
            case 'M': return static_cast<int>(unsigned(date.month()));
            case 'd': return static_cast<int>(unsigned(date.day()));
            case 'H': return hour;
            case 'h': return (hour + 11) % 12 + 1;
            case 'm': return static_cast<int>(time.minutes().count());
            case 's': return static_cast<int>(time.seconds().count());
            default: return std::nullopt;
        }
    };
    std::string result;
    while (!pattern.empty()) {
        const std::size_t length = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
        if (const std::optional<int> value = number(pattern[0]))
            result += fmt::format("{:0{}}", pattern.starts_with('y') && length == 2 ? *value % 100 : *value, length);
        else
            result += pattern.substr(0, length);
        pattern.remove_prefix(length);
    }
    return result;
}

}  // namespace Quenvel
