#pragma once

#include "core/events/events_manager.h"
#include "core/game_manager.h"

// The most used objects of the running game.
namespace Quenvel::GameCore {

inline EventsManager& Events() { return EventsManager::Get(); }
inline GameManager& Manager() { return GameManager::Get(); }

}  // namespace Quenvel::GameCore
