#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Functions that features fill in for the start: StartupHooks::Get().showFailure = …
// A function that gets `done` must call it once, when the player continues.
struct StartupHooks : Singleton<StartupHooks> {
    using Done = std::function<void()>;

    std::function<void(Done done)> showFailure;
    std::function<void()> showUpdateNotice;
    std::function<void(Done done)> askTesterForTime;
    std::function<void(Done done)> showTesterSetup;

    // Awaited one after another before the first screen is chosen.
    std::vector<std::function<Task<>()>> beforeFirstScreen;

    std::function<void()> startOnboarding;  // sets `GameManager::Get().StartupCompleted` at its end
    std::function<Task<>()> loadBooks;      // waits for the catalog behind a loading window, but not for long
    std::function<void(const std::string& bookId)> openBook;
};

}  // namespace Quenvel
