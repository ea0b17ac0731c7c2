#pragma once

#include <vector>

#include "core/services/game_services.h"

namespace Quenvel {

// When a service starts. All are made before the second stage.
enum class ServiceStart {
    First,         // alone, as soon as it is made: the others need it to be made
    BeforeOthers,  // alone, at the head of the second stage
    WithOthers,
};

struct ServiceRow {
    GameService& (*add)();
    ServiceStart start = ServiceStart::WithOthers;
};

// All services of the game, in the order in which they are made; they end in reverse.
const std::vector<ServiceRow>& ServiceList();

}  // namespace Quenvel
