#pragma once

#include "engine/scene/scene.h"

namespace Quenvel {

// Checks periodically whether the device is online, while its object is active. Raises `StatusChanged` when that
// changes. The device counts as offline at first.
class InternetChecker : public Component {
  public:
    double checkPeriod = 5;
    Signal<bool> StatusChanged;

  private:
    void OnEnabled() override { Run(Check()); }
    Task<> Check();
};

}  // namespace Quenvel
