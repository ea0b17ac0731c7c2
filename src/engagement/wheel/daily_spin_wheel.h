#pragma once

#include <vector>

#include "engagement/wheel/spin_rewards_collector.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A wheel with eight sectors, the first one at the top.
class DailySpinWheel : public Panel {
  public:
    void ShowSectors(const std::vector<SpinSectorView>& views);
    // Ends with this sector at the top.
    static Task<> Spin(Ref<DailySpinWheel> self, int sector);

  private:
    Element<Node> wheel{this, "wheel"};
};

}  // namespace Quenvel
