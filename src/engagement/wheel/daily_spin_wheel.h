#pragma once

#include <vector>

#include "engagement/wheel/spin_rewards_collector.h"
#include "engine/view/panel.h"

namespace Quenvel {

// Lamps on the rim that light up in turn: the picture of the wheel shows one half of them lit, this node the other.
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
    // Ends with this sector at the top.
    static Task<> Spin(Ref<DailySpinWheel> self, int sector);

  private:
    Element<Node> wheel{this, "wheel"};
    Element<WheelLight> lamps{this, "lamps"};
};

}  // namespace Quenvel
