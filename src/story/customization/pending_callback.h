#pragma once

#include <functional>
#include <utility>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// A callback that waits for the player's choice in a window. It is called once: with the choice, or with an empty value
// if the window closes without one. If the scene closes all windows, the callback is dropped.
template <class T>
class PendingAnswer : public Owner {
  public:
    PendingAnswer() {
        WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { pending = {}; });
    }
    void Await(std::function<void(T)> callback) {
        Give({});
        pending = std::move(callback);
    }
    void Give(T answer) {
        if (const auto callback = std::exchange(pending, {})) callback(std::move(answer));
    }

  private:
    std::function<void(T)> pending;
};

}  // namespace Quenvel
