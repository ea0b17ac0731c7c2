#pragma once

namespace Quenvel {

// A further base class of windows that stay in front of whatever opens later.
class IForemostWindow {
  public:
    virtual ~IForemostWindow() = default;
};

}  // namespace Quenvel
