#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/text/date_time.h"
#include "engine/text/strings.h"

namespace Quenvel {

// The schedule of a book that is released chapter by chapter: some chapters at once, more every week on the same day.
struct ContentReleaseRecord {
    std::string bookId;
    int startChapters = 0;
    int publishingChapters = 0;
    int publishingFrequency = 1;  // the weekday: 1 is the weekday of the player's first day, 2 the next

    static std::string JsonKey(std::string_view member) { return ToSnakeCase(member); }
};
BOOST_DESCRIBE_STRUCT(ContentReleaseRecord, (), (bookId, startChapters, publishingChapters, publishingFrequency))

// --- Calculations. Weekdays count from 0 (Monday) to 6 (Sunday). -----------------------------------------------------

int WeekDayOf(DateTime day);
int PublishingDay(const ContentReleaseRecord& record, DateTime firstDay);
// Returns the number of released chapters. Returns nullopt before the player's first day, which means that the clock
// was set back.
std::optional<int> CountReleasedChapters(const ContentReleaseRecord& record, DateTime firstDay, DateTime now);

// The chapters that were released this week (from Monday) or, if `areReleased` is false, are still to come.
struct WeeklyChapters {
    bool areReleased = false;
    int first = 1;
    int last = 1;
    bool operator==(const WeeklyChapters&) const = default;
};
WeeklyChapters ChaptersOfTheWeek(const ContentReleaseRecord& record, DateTime firstDay, DateTime now,
                                 int releasedChapters, int allChapters);

// Returns the first day with releases from `from` on. `dismissed` is the last such day that the player has looked at.
std::optional<DateTime> FindMarkedDay(DateTime from, std::optional<DateTime> dismissed,
                                      const std::function<bool(int weekDay)>& hasReleases);

// --- The calendar of this player -------------------------------------------------------------------------------------

class GameBook;
namespace ContentReleases {

// Whether the feature is on, the player has started the game often enough, and a book still gets new chapters.
bool AreShown();
// The unfinished books that get new chapters on this weekday.
std::vector<GameBook*> OnDay(int weekDay);
// The same for all weekdays, starting with yesterday.
std::vector<GameBook*> OfTheWeek();
WeeklyChapters ChaptersOf(const GameBook& book);
std::optional<DateTime> MarkedDay();
void DismissMarkedDay(DateTime day);

// Limits the books to the chapters that have been released or that the player has started. While the game is running,
// chapters are added but never removed. Returns whether any were added.
bool Apply(const std::vector<GameBook*>& books);

}  // namespace ContentReleases

}  // namespace Quenvel
