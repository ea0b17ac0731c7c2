#include "core/scenes/scenes_service.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "engine/view/node.h"

namespace Quenvel {

void ScenesService::RegisterScene(std::string_view scene, Builder builder) { builders[scene] = std::move(builder); }

std::string_view ScenesService::Active() {
    const ScenesService* const service = Find();
    return service ? service->active : bootScene;
}

int ScenesService::Visit() {
    const ScenesService* const service = Find();
    return service ? service->visit : 0;
}

bool ScenesService::IsChanging() {
    const ScenesService* const service = Find();
    return service && !service->changes.empty();
}

void ScenesService::LoadMenuScene(Action loaded) {
    EventsManager::Get().Publish(MenuSceneLoadingEvent());
    Load(menuScene, std::move(loaded));
}

void ScenesService::Load(std::string_view scene, Action loaded) {
    changes.push_back({scene, std::move(loaded)});
    if (changes.size() == 1) Run(LoadPending());
}

Task<> ScenesService::LoadPending() {
    while (!changes.empty()) {
        const Change change = changes.front();
        EventsManager::Get().Publish(SceneClosingEvent());
        // A window that is opened by a late tap would stay open under the next scene.
        if (Node* const closing = dynamic_cast<Node*>(shown.Get())) closing->SetInteractive(false);
        StartupStopwatch::Start();
        co_await NextFrame();
        if (Game::Get().IsClosing()) co_return;  // the new scene would never be destroyed
        if (active == gameScene) leftBook = true;
        if (shown) shown->Destroy();
        try {
            const auto builder = builders.find(change.scene);
            std::unique_ptr<SceneObject> scene =
                builder == builders.end() ? std::make_unique<SceneObject>() : builder->second();
            scene->name = change.scene;
            active = change.scene;
            ++visit;
            shown = Scene::Get().Root().Adopt(std::move(scene), 0);
            Logger::Log(*this, "{} is loaded", change.scene);
            if (change.loaded) change.loaded();
            GameManager::Get().PostponeDrawing();  // last, because `loaded` may end the start
        } catch (const std::exception& error) {
            Logger::LogError(*this, "loading {} failed: {}", change.scene, error.what());
        }
        changes.pop_front();
    }
}

}  // namespace Quenvel
