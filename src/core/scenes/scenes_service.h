#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/scene/scene.h"

namespace Quenvel {

// Shows one scene at a time, below all windows: the loading screen, the main menu, a book, or the onboarding. Scene
// changes run one after another.
class ScenesService : public GameService, public Current<ScenesService> {
  public:
    static constexpr std::string_view bootScene = "LoadingScene";
    static constexpr std::string_view menuScene = "MenuScene";
    static constexpr std::string_view gameScene = "GameScene";
    static constexpr std::string_view onboardingScene = "TutorialScene";

    // Registers the function that creates a scene.
    using Builder = std::function<std::unique_ptr<SceneObject>()>;
    void RegisterScene(std::string_view scene, Builder builder);

    // `loaded` is called once the scene is created.
    using Action = std::function<void()>;
    void LoadMenuScene(Action loaded = {});
    void LoadGameScene(Action loaded = {}) { Load(gameScene, std::move(loaded)); }
    void LoadOnboardingScene(Action loaded = {}) { Load(onboardingScene, std::move(loaded)); }

    static bool IsBootSceneActive() { return Active() == bootScene; }
    static bool IsMenuSceneActive() { return Active() == menuScene; }
    static bool IsGameSceneActive() { return Active() == gameScene; }
    static bool IsOnboardingSceneActive() { return Active() == onboardingScene; }
    static std::string_view Active();
    static int Visit();        // increases by one with each scene change
    static bool IsChanging();  // whether another scene is about to replace this one

    // Whether the player has left a book since the game was started.
    bool WatchedSceneUnloaded() const { return leftBook; }

  private:
    void Load(std::string_view scene, Action loaded);
    Task<> LoadPending();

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
