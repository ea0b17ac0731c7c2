#pragma once

#include <functional>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

class GameBook;
class Owner;

// Books that are free to read for a while, through a pass or as those of the day.
namespace LentBooks {

// Until when each is open, in the order in which they are offered.
using Ends = OrderedMap<std::string, DateTime>;

// None: the library lacks the book, or it has nothing to read yet. Lists from outside may name any.
GameBook* Find(const std::string& id);
// The end of this many hours from now, in whole seconds as it is stored.
DateTime EndAfterHours(int hours);
// The minimum date: it costs a ticket as ever.
DateTime GetEnd(const std::string& bookId);
// Calls whenever a book has become free or costs something again.
void WhenChanged(Owner* owner, std::function<void()> then);

}  // namespace LentBooks

}  // namespace Quenvel
