#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/text/date_time.h"
#include "engine/text/strings.h"

namespace Quenvel {

// A book that comes out chapter by chapter: some at once, more every week on the same day.
struct ContentReleaseRecord {
    std::string bookId;
    int startChapters = 0;
    int publishingChapters = 0;
    int publishingFrequency = 1;  // the weekday: 1 is that of the player's first day, 2 the next one

    static std::string JsonKey(std::string_view member) { return WithUnderscores(member); }
};
BOOST_DESCRIBE_STRUCT(ContentReleaseRecord, (), (bookId, startChapters, publishingChapters, publishingFrequency))

// --- What the calendar says. Weekdays count from Monday, 0, to Sunday, 6. --------------------------------------------

int WeekDayOf(DateTime day);
int PublishingDay(const ContentReleaseRecord& record, DateTime firstDay);
// How many chapters are out. None before the player's first day: then a clock was set back.
std::optional<int> CountReleasedChapters(const ContentReleaseRecord& record, DateTime firstDay, DateTime now);

// The chapters of this week, from Monday on: those that came, or those that are still to come.
struct WeeklyChapters {
    bool areOut = false;
    int first = 1;
    int last = 1;
    bool operator==(const WeeklyChapters&) const = default;
};
WeeklyChapters ChaptersOfTheWeek(const ContentReleaseRecord& record, DateTime firstDay, DateTime now, int chaptersOut,
                                 int allChapters);

// The next day with releases, from this one on. `dismissed` is the last such day that the player has looked at.
std::optional<DateTime> FindMarkedDay(DateTime from, std::optional<DateTime> dismissed,
                                      const std::function<bool(int weekDay)>& hasReleases);

// --- The calendar of this player -------------------------------------------------------------------------------------

class GameBook;
namespace ContentReleases {

// Switched on, and the player has come often enough.
bool AreShown();
// The books that come out on this weekday and are not complete yet.
std::vector<GameBook*> OnDay(int weekDay);
// All of them: those of yesterday, of today, then of the days to come.
std::vector<GameBook*> OfTheWeek();
WeeklyChapters ChaptersOf(const GameBook& book);
std::optional<DateTime> MarkedDay();
void DismissMarkedDay(DateTime day);

// Leaves each book the chapters that are out, and those that its reader has begun, whatever the calendar says. More of
// them come while the game runs, and none goes.
void Apply(const std::vector<GameBook*>& books);

}  // namespace ContentReleases

}  // namespace Quenvel
