#pragma once

#include "engine/view/panel.h"
#include "engine/view/scroll.h"
#include "ui/widgets/small_widgets.h"

namespace Quenvel {

// Pages that the player can swipe through, with a dot for each. They can also advance automatically. The layout needs
// `roller`, a `Scroll` with pages, and `visualPoint`, the template for a dot.
class OffersRoller : public Panel {
  public:
    void Setup(bool autoRoll);

  private:
    void OnCreated() override;
    void ShowPoints();
    Task<> Roll();
    void StartAgain();

    Element<Scroll> roller{this, "roller"};
    Copies<VisualPoint> points{this, "visualPoint"};
};

}  // namespace Quenvel
