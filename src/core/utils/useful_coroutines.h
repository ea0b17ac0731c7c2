#pragma once

#include <functional>

#include "engine/loop/task.h"

// Small routines for `Component::Run` and `GameService::Run`. Seconds are game time.
//     Run(UsefulCoroutines::DoAfterDelay(0.2, [this] { Close(); }));
namespace Quenvel::UsefulCoroutines {

using Action = std::function<void()>;

Task<> DoOnNextFrame(Action action);  // after this frame is drawn
Task<> DoAfterDelay(double seconds, Action action);
Task<> DoRepeat(double interval, Action action, bool doAfterDelay);  // until cancelled
// Runs the action once, and then repeats it while the condition is true. Without an interval, repeats in every frame.
Task<> RepeatWhile(std::function<bool()> condition, Action action, double interval = 0);
Task<> WaitForAndDo(std::function<bool()> condition, Action action);  // waits while the condition is true

}  // namespace Quenvel::UsefulCoroutines
