#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "tests/helpers/test_game.h"

namespace Quenvel {

// Plays at random: taps, types, swipes, goes back, loses the network, changes the time and kills the game. After each
// step the player must own exactly what the events say was given, spent and paid.
class RandomPlayer : public Owner {
  public:
    explicit RandomPlayer(unsigned seed);
    void Play(int steps);
    // These can be changed with environment variables, see at_random_test.cpp.
    static int Steps(int usual);
    static std::vector<unsigned> Seeds(std::vector<unsigned> usual);

  protected:
    struct Balance {
        int diamonds = 0;
        int tickets = 0;
        Balance operator-(const Balance& other) const { return {diamonds - other.diamonds, tickets - other.tickets}; }
        void operator+=(const Balance& other) {
            diamonds += other.diamonds;
            tickets += other.tickets;
        }
    };

    int RandomBelow(int count) { return static_cast<int>(generator() % static_cast<unsigned>(count)); }
    template <class List>
    auto& Pick(List& list) {
        return list[static_cast<std::size_t>(RandomBelow(static_cast<int>(list.size())))];
    }
    virtual void OnGameCreated() {}  // called before each start
    virtual void WhileClosed() {}    // called between two runs of the game
    virtual void AfterStep() {}
    virtual double HoursUntilNextPlay();
    virtual void SwitchNetwork();
    virtual void Kill();
    virtual void CheckPayments(bool isAllDelivered);
    virtual void CheckAtEnd();
    void StartGame();
    void Restart();
    void Check();
    void CheckMemberships();
    void Log(const std::string& what);
    void Fail(const std::string& what);

    std::mt19937 generator;
    TestGame game;
    DateTime now{2026, 3, 2, 12, 0, 0};
    const bool isClockRight;         // the clock is never set back
    const bool buys;                 // with real money
    Balance expected;                // according to the events
    std::set<std::string> payments;  // the store's transaction IDs
    double savingTime = 0.1;         // after the player got the first diamonds

  private:
    // Something that the player can do, and how often relative to the other actions.
    struct Action {
        int weight;
        const char* name;
        void (RandomPlayer::*act)();
    };
    static const std::vector<Action> actions;
    void TapSomething();
    void TapTwice();
    void TapAnywhere();
    void ReadSome();
    void ReadChapter();
    void GoBack();
    void Swipe();
    void Type();
    void Wait();
    void ChangeServices();
    void ChangeLanguage();
    void ResizeScreen();
    void SwitchAway();

    void ChangeTime();
    void LeaveTopWindow();
    Node* PickNode();
    void CheckRewards();
    std::string Screen();

    bool hasBalanceChanged = false;  // in this step
    std::map<std::string, int> tapped;
    std::deque<std::string> recentSteps;
    std::string screen;
    int unchangedSteps = 0;  // since the screen last changed
    double unchangedSince = 0;
    std::size_t errors = 0;
};

}  // namespace Quenvel
