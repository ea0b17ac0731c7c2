#include "core/utils/useful_coroutines.h"

namespace Quenvel {

Task<> UsefulCoroutines::DoOnNextFrame(Action action) {
    co_await EndOfFrame();
    action();
}

Task<> UsefulCoroutines::DoAfterDelay(double seconds, Action action) {
    co_await Seconds(seconds);
    action();
}

Task<> UsefulCoroutines::DoRepeat(double interval, Action action, bool doAfterDelay) {
    if (doAfterDelay) co_await Seconds(interval);
    for (;;) {
        action();
        co_await Seconds(interval);
    }
}

Task<> UsefulCoroutines::RepeatWhile(std::function<bool()> condition, Action action, double interval) {
    action();
    while (condition()) {
        action();
        co_await Seconds(interval);
    }
}

Task<> UsefulCoroutines::WaitForAndDo(std::function<bool()> condition, Action action) {
    while (condition()) co_await NextFrame();
    action();
}

}  // namespace Quenvel
