#pragma once

#include <vector>

#include "analytics/event.h"

namespace Quenvel {

// What every event tells besides its own: the balance, the open book, the language, the player, the time. They are
// asked when the event goes out, and replace parameters of the same name, except the event's own "book_id".
std::vector<EventParameter> CommonParameters();

inline constexpr std::string_view bookIdKey = "book_id";

}  // namespace Quenvel
