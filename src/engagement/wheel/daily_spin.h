#pragma once

#include <functional>
#include <string>

#include "economy/rewards/products.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The turns of both wheels: who may make one, what it costs and what it brings. The usual wheel is turned for an
// advertisement, the golden one for money.
namespace DailySpin {

// What a press on the usual wheel means now.
enum class Way {
    Given,    // takes one of the turns that the player was given
    Due,      // an advertisement; then the next turn takes its time
    Bonus,    // an advertisement while that time still runs, once
    Waiting,  // nothing but the golden wheel
};
Way NextWay();
bool CanWin(bool golden);  // there is anything on the wheel

// How a window shows a turn, if there is one: an advertisement may never answer. `begins` comes before the prize is
// given, `done` when it has been seen.
struct Show {
    std::string place;
    std::function<void()> begins;
    std::function<Task<>(int sector)> motion;
    std::function<void()> done;
};
void TurnUsual(Show show);
void TurnGolden(Show show);  // with a turn that was bought

// What the shop sells for the golden wheel: one turn, which is kept until it is made.
GameProduct GoldenTurn();

}  // namespace DailySpin

}  // namespace Quenvel
