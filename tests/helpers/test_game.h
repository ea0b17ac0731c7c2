#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/game/game_process.h"

namespace Quenvel {

// The real game without a window, with a simulated clock and a fresh data folder, which is deleted with it. The clock
// doesn't depend on the machine's date: it starts on 4 May 2026, and a restart doesn't reset it.
//     TestGame game;
//     game.Start();
//     game.Tap("read");
//     game.RunFor(2);
class TestGame {
  public:
    // A known player begins in the library, as most tests do. A new one begins with the onboarding.
    enum class Player { Known, New };
    // Fewer pixels make the game fast enough to play whole books, but its pictures small.
    explicit TestGame(float pixelsPerUnit = 1, Player player = Player::Known);
    ~TestGame();
    GameProcess* operator->() { return &*process; }

    // Whether the daily reward pops up in the menu. Off until a test switches it on, and off again after `Restart`.
    void AllowDailyRewardPopUp(bool isOn);

    // Sets a value of the remote configuration. Takes effect at the next start.
    void SetRemoteValue(const std::string& key, const boost::json::value& value);

    // Starts the game and runs it until the first screen is open.
    void Start();
    void RunFor(double seconds);
    // Returns false if the condition isn't true within this time.
    bool RunUntil(const std::function<bool()>& condition, double seconds = 60);

    // Returns the foremost visible node of this name, or nullptr.
    Node* Find(std::string_view name);
    // Taps the middle of a node, so that anything in front of it gets the tap instead. Like a person, waits until an
    // opening window is ready, and scrolls to the node first.
    void Tap(std::string_view name);
    void Tap(Node& node);
    // Presses a key. Also waits until an opening window is ready.
    void Press(Key key);
    // Returns all texts on the screen, from back to front.
    std::vector<std::string> Texts();

    // Returns the events that product analytics have received so far. The game sends one per frame, and not before its
    // services have started: run it for some 10 seconds first.
    std::vector<boost::json::object> Events() const;
    std::vector<std::string> EventNames() const;
    // Returns this parameter of all events with this name, as texts.
    std::vector<std::string> EventValues(std::string_view event, std::string_view parameter) const;

    // Returns the errors in the crash reports so far. Errors in layouts fail every test that shows them.
    std::vector<std::string> Errors() const;

    // Saves a screenshot to build/pictures, but only if ./test runs with a filter.
    void Picture(const std::string& name);

    // Closes the game and creates it again with the same data. `between` can change the data in the meantime.
    void Restart(const std::function<void()>& between = {});
    // The same, but deletes the data on the device.
    void Reinstall();
    // The next restart finds the data that is on disk now, as if the game had been killed at this moment.
    void SimulateKill();

    const std::filesystem::path folder;
    // Address of the players' server, for games that are created from now on.
    static inline std::optional<std::string> cloud;

  private:
    void Make();
    void WaitUntilInteractive(const Node* node);
    void Close();
    const std::filesystem::path killed;  // the folder as it was when the game was killed
    const float scale;
    const Player player;
    DateTime now{2026, 5, 4, 12};  // the clock's time when the game is created or restarted
    std::optional<GameProcess> process;
};

}  // namespace Quenvel
