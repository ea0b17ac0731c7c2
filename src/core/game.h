#pragma once

#include <filesystem>
#include <utility>
#include <vector>

#include "engine/current.h"

namespace Quenvel {

// One run of the game. It owns the singletons of the run, so a test gets a clean state by creating a new `Game`. The
// frame loop and the scene are created before it and outlive it.
class Game : public Current<Game> {
  public:
    explicit Game(std::filesystem::path contentFolder = "content");
    ~Game();

    // The folder with the game's own files: configuration, art, sounds.
    static const std::filesystem::path& Content() { return Get().content; }

    // The singleton of this type, created on first use. The game destroys its singletons in reverse order.
    //     Game::The<EventsManager>().Publish(GoBackEvent());
    template <class T>
    static T& The() {
        return Singleton<T>::object ? *Singleton<T>::object : Make<T>();
    }
    template <class T, class... Arguments>
    static T& Make(Arguments&&... arguments);
    // Returns nullptr if the singleton wasn't created yet, or if the game has already destroyed it.
    template <class T>
    static T* Find() {
        return Singleton<T>::object;
    }

    // Ends the run: saves everything (as on loss of focus), clears the scene, then ends the services.
    void Close();
    bool IsClosing() const { return closing; }

  private:
    template <class T>
    struct Singleton {
        inline static T* object = nullptr;
        static void Destroy() { delete std::exchange(object, nullptr); }
    };
    void Keep(void (*destroy)());

    const std::filesystem::path content;
    std::vector<void (*)()> owned;
    bool closing = false;
};

template <class T, class... Arguments>
T& Game::Make(Arguments&&... arguments) {
    Game& game = Get();
    Singleton<T>::Destroy();
    Singleton<T>::object = new T(std::forward<Arguments>(arguments)...);
    game.Keep(&Singleton<T>::Destroy);
    return *Singleton<T>::object;
}

}  // namespace Quenvel
