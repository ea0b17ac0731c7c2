#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/game/game_process.h"

namespace Quenvel {

// The real game without a window, on stepped clocks and in a fresh folder that goes with it.
//     TestGame game;
//     game.Start();
//     game.Tap("read");
//     game.RunFor(2);
class TestGame {
  public:
    // Most tests begin in the library, as players do who know the game; a new one is asked the first questions.
    enum class Player { Known, New };
    // With few pixels whole books can be played; pictures of it are small then.
    explicit TestGame(float pixelsPerUnit = 1, Player player = Player::Known);
    ~TestGame();
    GameProcess* operator->() { return &*process; }

    // What waits in the menu on each day, from the week's presents on, pops up only where a test is about it. Holds
    // until the game is made anew.
    void ShowDailyPresents(bool doesShow);

    // What the servers say from the next start on.
    void SetRemote(const std::string& key, const boost::json::value& value);

    // Starts the game and goes on until the first screen stands.
    void Start();
    void RunFor(double seconds);
    // False when it does not hold within the time.
    bool RunUntil(const std::function<bool()>& holds, double seconds = 60);

    // The foremost node of this name that is to be seen; a touch reaches whatever lies in front of it. Like a person, a
    // tap and the back key wait until a window that comes stands.
    Node* Find(std::string_view name);
    // Scrolls there first, as a player would.
    void Tap(std::string_view name);
    void Tap(Node& node);
    void Press(Key key);
    // What the texts on the screen say, from back to front.
    std::vector<std::string> Texts();

    // What went out to product analytics so far, one object for each event.
    std::vector<boost::json::object> Events() const;
    std::vector<std::string> EventNames() const;

    // What went wrong so far, as the crash reports say it. Faulty layouts fail every test that shows them.
    std::vector<std::string> Errors() const;

    // Writes the screen to build/pictures, for whoever runs chosen tests and looks at them.
    void Picture(const std::string& name);

    // Closes the game and makes it anew on the same folders; something may happen to these in between.
    void Restart(const std::function<void()>& between = {});
    // The same, on a wiped phone.
    void Reinstall();
    // The next of both finds what is on disk at this moment, as if the game had been killed here.
    void KillHere();

    const std::filesystem::path folder;
    // The players' server, for games that are made from now on.
    static inline std::optional<std::string> cloud;

  private:
    void Make();
    void WaitFor(const Node* node);
    void Close();
    const std::filesystem::path killed;  // the folder as it was when the game was killed
    const float scale;
    const Player player;
    std::optional<GameProcess> process;
};

}  // namespace Quenvel
