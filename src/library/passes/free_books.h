#pragma once

#include <functional>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

class GameBook;
class Owner;

// Books that are free to read for a limited time, through a pass or as free books of the day.
namespace FreeBooks {

// When each book stops being free, by book ID, in the order in which the books are offered.
using EndTimes = OrderedMap<std::string, DateTime>;

// Returns nullptr if the library doesn't have the book, or if no chapter that needs a ticket has been released: then
// there is nothing to make free. Use it for IDs from the remote configuration, which may name any book.
GameBook* Find(const std::string& id);
// For passes. Also returns nullptr if the player has unlocked all chapters of the book, or if it is free already.
GameBook* FindToLend(const std::string& id);
// Returns the time in this many hours, truncated to seconds because that is how it is stored.
DateTime EndAfterHours(int hours);
// Returns when the book stops being free, or the minimum date if it isn't free.
DateTime GetEnd(const std::string& bookId);
// Calls `callback` whenever a book becomes free or stops being free.
void SubscribeToChanges(Owner* owner, std::function<void()> callback);

}  // namespace FreeBooks

}  // namespace Quenvel
