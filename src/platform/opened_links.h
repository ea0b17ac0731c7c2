#pragma once

#include <string>

#include "engine/current.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Links that lead into the game, as the phone hands them over.
struct OpenedLinks : Current<OpenedLinks> {
    std::string first;                  // that opened the program; empty: none did
    Signal<const std::string&> Opened;  // while it runs
};

}  // namespace Quenvel
