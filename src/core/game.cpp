#include "core/game.h"

#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/services/game_services.h"
#include "engine/scene/scene.h"

namespace Quenvel {

Game::Game(std::filesystem::path contentFolder) : content(std::move(contentFolder)) {
    // Created first and therefore destroyed last, so that all other objects can use them in their destructors.
    EventsManager::Get();
    GameManager::Get();
}

Game::~Game() {
    Close();
    while (!owned.empty()) {
        const auto destroy = owned.back();
        owned.pop_back();
        destroy();
    }
}

void Game::Close() {
    if (std::exchange(closing, true)) return;
    if (FrameLoop::Get().IsFocused())
        FrameLoop::Get().SetFocused(false);
    else
        GameManager::Get().SaveNow();
    if (Scene* const scene = Scene::Find()) scene->Clear();
    FrameLoop::Get().Step(0);
    GameServices::Reset();
}

}  // namespace Quenvel
