#pragma once

namespace Quenvel {

class DefaultWindow;

// A further base class of windows that stay in front of what opens later.
class IForemostWindow {
  public:
    virtual ~IForemostWindow() = default;
    virtual bool StaysInFrontOf(DefaultWindow&) const { return true; }
};

}  // namespace Quenvel
