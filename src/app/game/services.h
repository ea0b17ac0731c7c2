#pragma once

#include <vector>

#include "core/services/game_services.h"

namespace Quenvel {

// When a service starts. All services are created in the first stage of the start.
enum class ServiceStart {
    First,         // alone, right after its creation, because the constructors of later services need it
    BeforeOthers,  // alone, at the beginning of the second stage
    WithOthers,    // in the second stage, together with all others
};

struct ServiceRow {
    GameService& (*add)();
    ServiceStart start = ServiceStart::WithOthers;
};

// All services of the game in the order of their creation. They end in reverse order.
const std::vector<ServiceRow>& ServiceList();

}  // namespace Quenvel
