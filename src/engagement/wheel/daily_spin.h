#pragma once

#include <functional>
#include <string>

#include "economy/rewards/products.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The spins of both wheels: when the player can spin, the price and the rewards. The player watches an ad to spin the
// default wheel, and pays money to spin the golden wheel.
namespace DailySpin {

// What the button of the default wheel does now.
enum class SpinKind {
    Given,    // uses one of the free spins that the player was given
    Due,      // shows an ad, spins, and starts the countdown to the next spin
    Bonus,    // shows an ad and spins, once during the countdown
    Waiting,  // no spin until the countdown ends; only the golden wheel is left
};
SpinKind NextSpinKind();
bool CanWin(bool golden);  // whether the wheel has any rewards

// For the window that shows the spin. `started` is called before the reward is given, `done` when the player has seen
// it. None of them is called if the ad fails or never ends.
struct SpinCallbacks {
    std::string place;
    std::function<void()> started;
    std::function<Task<>(int sector)> motion;
    std::function<void()> done;
};
void SpinDefaultWheel(SpinCallbacks callbacks);
void SpinGoldenWheel(SpinCallbacks callbacks);  // uses a spin that was bought before

// The product for one spin of the golden wheel. The player keeps it until it is used.
GameProduct GoldenSpinProduct();

}  // namespace DailySpin

}  // namespace Quenvel
