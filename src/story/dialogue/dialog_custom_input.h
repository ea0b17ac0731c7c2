#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Taps with which the reader goes on: anywhere on the scene, but not on its buttons, and not while a window covers it.
class DialogCustomInput : public Component {
  public:
    Task<> WaitForTap();
    void OnTap();                      // or whatever counts as one
    int Taps() const { return taps; }  // so far

  private:
    void OnCreated() override;

    int taps = 0;
    double nextTapAt = 0;
};

}  // namespace Quenvel
