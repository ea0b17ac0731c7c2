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

    // Creates a singleton with these arguments. Destroys the existing one first.
    template <class T, class... Arguments>
    static T& Make(Arguments&&... arguments) {
        Game& game = Get();
        Destroy<T>();
        T& object = *new T(std::forward<Arguments>(arguments)...);
        game.owned.push_back(&Destroy<T>);
        return object;
    }

    // Ends the run: saves everything (as on loss of focus), clears the scene, then ends the services.
    void Close();
    bool IsClosing() const { return closing; }

  private:
    template <class T>
    static void Destroy() {
        delete Current<T>::Find();
    }

    const std::filesystem::path content;
    std::vector<void (*)()> owned;  // functions that destroy the singletons, in the order of their creation
    bool closing = false;
};

// Base of classes with one object in each run of the game. `Get` creates it on first use. The game destroys its
// singletons in reverse order.
//     class SoundManager : public Singleton<SoundManager> { … };    SoundManager::Get().Player.PlayMusic("Night Ride");
template <class T>
class Singleton : public Current<T> {
  public:
    static T& Get() {
        T* const object = Current<T>::Find();
        return object ? *object : Game::Make<T>();
    }
};

}  // namespace Quenvel
