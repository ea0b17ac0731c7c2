#pragma once

namespace Quenvel {

class DefaultWindow;

// Additional base class for windows that stay in front of windows opened later.
class IForemostWindow {
  public:
    virtual ~IForemostWindow() = default;
    virtual bool StaysInFrontOf(DefaultWindow&) const { return true; }
};

}  // namespace Quenvel
