#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// The taps that continue the story: anywhere on the scene except on its buttons, and not while a window covers it. They
// count as soon as the finger touches the screen.
class DialogCustomInput : public Component {
  public:
    Task<> WaitForTap();
    bool IsWaitingForTap() const { return FrameLoop::Get().FrameNumber() <= lastAwaitedFrame + 1; }
    void OnTap();     // also called for taps elsewhere that continue the story
    void Continue();  // as a tap does, even shortly after the last one

  private:
    void OnCreated() override;

    int taps = 0;                        // so far
    std::uint64_t lastAwaitedFrame = 0;  // the last frame in which a task waited for a tap
    double nextTapAt = 0;
};

}  // namespace Quenvel
