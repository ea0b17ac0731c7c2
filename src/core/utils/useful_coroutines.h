#pragma once

#include <functional>

#include "engine/loop/task.h"

// Small routines for `Component::Run` and `GameService::Run`. Seconds are game time.
//     Run(UsefulCoroutines::DoAfterDelay(0.2, [this] { Close(); }));
namespace Quenvel::UsefulCoroutines {

using Action = std::function<void()>;

Task<> DoOnNextFrame(Action action);  // once this frame is drawn
Task<> DoAfterDelay(double seconds, Action action);
Task<> DoRepeat(double interval, Action action, bool doAfterDelay);  // for ever
// Once, then again for each time that the condition holds; it is asked in every frame, or after every interval.
Task<> RepeatWhile(std::function<bool()> condition, Action action, double interval = 0);
Task<> WaitForAndDo(std::function<bool()> holds, Action action);  // when the condition no longer holds

}  // namespace Quenvel::UsefulCoroutines
