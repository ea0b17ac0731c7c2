#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Taps with which the reader goes on: anywhere on the scene, but not on its buttons, and not while a window covers it.
class DialogCustomInput : public Component {
  public:
    Task<> WaitForTap();
    bool IsAwaited() const { return FrameLoop::Get().FrameNumber() <= awaitedIn + 1; }
    void OnTap();  // or whatever counts as one

  private:
    void OnCreated() override;

    int taps = 0;                 // so far
    std::uint64_t awaitedIn = 0;  // the last frame
    double nextTapAt = 0;
};

}  // namespace Quenvel
