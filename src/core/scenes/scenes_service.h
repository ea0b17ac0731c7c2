#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/services/game_services.h"
#include "engine/scene/scene.h"

namespace Quenvel {

// The game shows one scene at a time, below all windows: the start, the main menu, a book, or the questionnaire of new
// players. Changes run one after another.
class ScenesService : public GameService {
  public:
    static constexpr std::string_view bootScene = "LoadingScene";
    static constexpr std::string_view menuScene = "MenuScene";
    static constexpr std::string_view gameScene = "GameScene";
    static constexpr std::string_view onboardingScene = "TutorialScene";

    // The room that has a scene fills in how to make it.
    using Builder = std::function<std::unique_ptr<SceneObject>()>;
    void Provide(std::string_view scene, Builder builder);

    // `loaded` is called when the scene stands.
    using Action = std::function<void()>;
    void LoadMenuScene(Action loaded = {});
    void LoadGameScene(Action loaded = {}) { Load(gameScene, std::move(loaded)); }
    void LoadOnboardingScene(Action loaded = {}) { Load(onboardingScene, std::move(loaded)); }

    static bool IsBootSceneActive() { return Active() == bootScene; }
    static bool IsMenuSceneActive() { return Active() == menuScene; }
    static bool IsGameSceneActive() { return Active() == gameScene; }
    static bool IsOnboardingSceneActive() { return Active() == onboardingScene; }
    static std::string_view Active();
    static int Visit();        // the number of the scene that is shown: each change counts one more
    static bool IsChanging();  // another scene is about to take the place of this one

    // Whether the player has left a book since the start.
    bool WatchedSceneUnloaded() const { return leftBook; }

  private:
    void Load(std::string_view scene, Action loaded);
    Task<> LoadWaiting();

    struct Change {
        std::string_view scene;
        Action loaded;
    };
    std::map<std::string_view, Builder> builders;
    std::deque<Change> changes;
    Ref<SceneObject> shown;
    std::string_view active = bootScene;
    int visit = 0;
    bool leftBook = false;
};

}  // namespace Quenvel
