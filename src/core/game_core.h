#pragma once

#include "core/events/events_manager.h"
#include "core/game.h"
#include "core/game_manager.h"

// The most used objects of the running game.
namespace Quenvel::GameCore {

inline EventsManager& Events() { return Game::The<EventsManager>(); }
inline GameManager& Manager() { return Game::The<GameManager>(); }

}  // namespace Quenvel::GameCore
