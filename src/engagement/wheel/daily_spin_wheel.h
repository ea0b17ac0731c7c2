#pragma once

#include <vector>

#include "engagement/wheel/spin_rewards_collector.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The blinking lamps on the rim. The picture of the wheel has every other lamp lit. This node has the others lit, and
// appears and disappears above the picture.
class WheelLight : public Panel {
  public:
    void StartLights(double interval) { blinking = Blink(interval); }

  private:
    Task<> Blink(double interval);
    Task<> blinking;
};

// A wheel with eight sectors, the first one at the top.
class DailySpinWheel : public Panel {
  public:
    void ShowSectors(const std::vector<SpinRewardData>& sectors);
    // Spins the wheel until this sector is at the top.
    static Task<> Spin(Ref<DailySpinWheel> self, int sector);

  private:
    Element<Node> wheel{this, "wheel"};
    Element<WheelLight> lamps{this, "lamps"};
};

}  // namespace Quenvel
