#include "engine/text/date_time.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

TEST(DateTimeTest, OnlyValidDatesAreParsed) {
    const DateTime afternoon(2024, 3, 5, 14, 7, 9);
    const struct {
        const char* text;
        std::optional<DateTime> date;
    } cases[] = {
        {"2024-03-05 14:07:09Z", afternoon},
        {"2024-03-05T14:07:09", afternoon},
        {" 2024-03-05T14:07:09.1234567+05:30\n", afternoon},
        {"2024-03-05T14:07Z", DateTime(2024, 3, 5, 14, 7)},
        {"2024-03-05", DateTime(2024, 3, 5)},
        {"0001-01-01 00:00:00Z", DateTime()},
        {"2024-02-30", std::nullopt},
        {"2024-13-01", std::nullopt},
        {"2024-03-05 24:00:00", std::nullopt},
        {"2024-3-5", std::nullopt},
        {"2024-03-05 14", std::nullopt},
        {"2024-03-05x14:07:09", std::nullopt},
        {"0000-01-01", std::nullopt},
        {"+024-03-05", std::nullopt},
        {"tomorrow", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& [text, date] : cases) EXPECT_EQ(DateTime::Parse(text), date) << text;
}

TEST(DateTimeTest, PatternsAreReplaced) {
    const DateTime date(2024, 3, 5, 14, 7, 9);
    EXPECT_EQ(date.ToText(), "2024-03-05 14:07:09Z");
    EXPECT_EQ(DateTime().ToText(), "0001-01-01 00:00:00Z");
    EXPECT_EQ(date.Format("d.M.yy, h:mm; HHmmss"), "5.3.24, 2:07; 140709");
    EXPECT_EQ(DateTime(2024, 1, 1).Format("h H"), "12 0");
}

TEST(DateTimeTest, DaysAndMonthsFollowTheCalendar) {
    const DateTime lateInFebruary(2024, 2, 28, 23, 59, 59);
    EXPECT_EQ(lateInFebruary.PlusSeconds(1).DaysSince(lateInFebruary), 1);
    EXPECT_EQ(DateTime(2024, 4, 5).DaysSince(DateTime(2024, 3, 5, 12)), 31);
    EXPECT_FALSE(DateTime(2024, 4, 5).IsSameDay(DateTime(2024, 3, 5)));
    EXPECT_EQ(lateInFebruary.PlusDays(2).Format("yyyy-MM-dd"), "2024-03-01");
    EXPECT_EQ(DateTime(2024, 3, 5).PlusSeconds(999'999'999 * 3600.0), DateTime(9999, 12, 31)) << "means forever";
    EXPECT_EQ(DateTime(2024, 3, 5).PlusDays(std::numeric_limits<int>::min()), DateTime());
    EXPECT_EQ(DateTime(2024, 1, 31, 5).PlusMonths(1), DateTime(2024, 2, 29, 5));
    EXPECT_EQ(DateTime(2024, 1, 31).PlusMonths(-2), DateTime(2023, 11, 30));
    EXPECT_EQ(DateTime(2024, 12, 31).DayOfYear(), 366);
    EXPECT_EQ(DateTime(2024, 3, 5).WeekDay(), std::chrono::Tuesday);
}

TEST(DateTimeTest, TicksAreConverted) {
    const DateTime date(2024, 3, 5, 14, 7, 9);
    const std::int64_t count = date.SinceYearOne().count();
    EXPECT_EQ(count, 638452444290000000);
    EXPECT_EQ(DateTime::FromTicks(count), date);
    EXPECT_EQ(DateTime::FromTicks(count | (std::int64_t{1} << 62)), date);
    EXPECT_EQ(DateTime::FromTicks(-1), DateTime());
}

}  // namespace
}  // namespace Quenvel
