#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// What the start asks of features: they say how, with Game::The<StartupHooks>().showFailure = …
// Whoever gets `done` calls it once, when the player goes on.
struct StartupHooks {
    using Done = std::function<void()>;

    std::function<void(Done done)> showFailure;
    std::function<void()> showUpdateNotice;
    std::function<void(Done done)> askTesterForClock;
    std::function<void(Done done)> showTesterSetup;

    // Awaited one after another before the first screen is chosen.
    std::vector<std::function<Task<>()>> beforeFirstScreen;

    std::function<void()> startOnboarding;  // sets `GameCore::Manager().StartupCompleted` in the end
    // The catalogue's books, loaded in front of the player.
    std::function<Task<std::vector<std::string>>()> loadBookIds;
    std::function<void(const std::string& bookId)> openBook;
};

}  // namespace Quenvel
