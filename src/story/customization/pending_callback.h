#pragma once

#include <functional>
#include <utility>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// A callback that waits for the player's choice in a window. It is called once: with the choice, or with an empty value
// if the window closes without one. If the scene closes all windows, the callback is dropped.
template <class T>
class PendingCallback : public Owner {
  public:
    PendingCallback() {
        WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { pending = {}; });
    }
    void Set(std::function<void(T)> callback) {
        Call({});
        pending = std::move(callback);
    }
    void Call(T choice) {
        if (const auto callback = std::exchange(pending, {})) callback(std::move(choice));
    }

  private:
    std::function<void(T)> pending;
};

}  // namespace Quenvel
