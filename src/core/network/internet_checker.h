#pragma once

#include "engine/scene/scene.h"

namespace Quenvel {

// Asks a server again and again whether the device is online, while its object is active. Says so when it changes; at
// first it counts as offline.
class InternetChecker : public Component {
  public:
    double checkPeriod = 5;
    Signal<bool> StatusChanged;

  private:
    void OnEnabled() override { Run(Check()); }
    Task<> Check();
};

}  // namespace Quenvel
