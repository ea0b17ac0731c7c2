#pragma once

#include <vector>

#include "analytics/event.h"

namespace Quenvel {

// The parameters that every event carries: the balance, the open book, the language, the player, the time. Their values
// are read when the event is sent. They replace the event's own parameters of the same name, except "book_id".
std::vector<EventParameter> CommonParameters();

inline constexpr std::string_view bookIdKey = "book_id";

}  // namespace Quenvel
