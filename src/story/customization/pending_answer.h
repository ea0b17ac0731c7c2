#pragma once

#include <functional>
#include <utility>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The story waits for what the reader chooses in a window. It is told once: at the latest when the window closes, and
// then that nothing was chosen. When the scene goes, there is nobody left to hear it.
template <class T>
class PendingAnswer : public Owner {
  public:
    PendingAnswer() {
        WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { waiting = {}; });
    }
    void Await(std::function<void(T)> who) {
        Give({});
        waiting = std::move(who);
    }
    void Give(T answer) {
        if (const auto who = std::exchange(waiting, {})) who(std::move(answer));
    }

  private:
    std::function<void(T)> waiting;
};

}  // namespace Quenvel
