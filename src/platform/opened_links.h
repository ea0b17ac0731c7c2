#pragma once

#include <string>

#include "engine/current.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Links that open the game, as the device passes them on.
struct OpenedLinks : Current<OpenedLinks> {
    std::string first;                  // the link that started the program; empty if there was none
    Signal<const std::string&> Opened;  // raised for links that are opened while the program is running
};

}  // namespace Quenvel
