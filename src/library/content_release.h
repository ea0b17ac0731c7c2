#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>

#include "engine/text/date_time.h"

namespace Quenvel {

// A book that comes out chapter by chapter: some at once, more every week on the same day.
struct ContentReleaseRecord {
    std::string bookId;
    int startChapters = 0;
    int publishingChapters = 0;
    int publishingFrequency = 1;  // the weekday: 1 is that of the player's first day, 2 the next one

    static std::string JsonKey(std::string_view member);  // "book_id"
};
BOOST_DESCRIBE_STRUCT(ContentReleaseRecord, (), (bookId, startChapters, publishingChapters, publishingFrequency))

// How many chapters are out. None before the player's first day: then a clock was set back.
std::optional<int> CountReleasedChapters(const ContentReleaseRecord& record, DateTime firstDay, DateTime now);

class GameBook;
// Leaves the book the chapters that are out. False when there are none yet.
bool ApplyReleaseSchedule(GameBook& book);

}  // namespace Quenvel
