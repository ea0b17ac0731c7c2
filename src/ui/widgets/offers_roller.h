#pragma once

#include "engine/view/panel.h"
#include "engine/view/scroll.h"
#include "ui/widgets/badges.h"

namespace Quenvel {

// Pages that the player turns, with a point for each below them. They may turn by themselves, too. Its element
// `roller` is a `Scroll` with pages, `visualPoint` a template.
class OffersRoller : public Panel {
  public:
    void Setup(bool autoRoll);

  private:
    void OnCreated() override;
    void ShowPoints();
    Task<> Roll();

    Element<Scroll> roller{this, "roller"};
    Copies<VisualPoint> points{this, "visualPoint"};
};

}  // namespace Quenvel
