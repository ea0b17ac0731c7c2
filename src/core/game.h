#pragma once

#include <filesystem>
#include <utility>
#include <vector>

#include "engine/current.h"

namespace Quenvel {

// One run of the game. It owns whatever exists once in a run, so a test starts fresh by making a new one. The frame
// loop and the scene exist before it and outlive it.
class Game : public Current<Game> {
  public:
    explicit Game(std::filesystem::path contentFolder = "content");
    ~Game();

    // Where the game's own files lie: configuration, art, sounds.
    static const std::filesystem::path& Content() { return Get().content; }

    // The run's one object of this type: made when first asked for, destroyed with the game, the last made first.
    //     Game::The<EventsManager>().Publish(GoBackEvent());
    template <class T>
    static T& The() {
        return Only<T>::object ? *Only<T>::object : Make<T>();
    }
    template <class T, class... Arguments>
    static T& Make(Arguments&&... arguments);
    // None when nobody has asked for it yet, or when the closing game has already destroyed it.
    template <class T>
    static T* Find() {
        return Only<T>::object;
    }

    // Ends the run in order: focus is lost and everything is saved, the scene goes, then the services.
    void Close();
    bool IsClosing() const { return closing; }

  private:
    template <class T>
    struct Only {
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
    Only<T>::Destroy();
    Only<T>::object = new T(std::forward<Arguments>(arguments)...);
    game.Keep(&Only<T>::Destroy);
    return *Only<T>::object;
}

}  // namespace Quenvel
