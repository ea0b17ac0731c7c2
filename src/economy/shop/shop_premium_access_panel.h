#pragma once

#include "engine/view/panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// Gives premium members their daily diamonds, and offers premium access to other players.
class ShopPremiumAccessPanel : public Panel {
  public:
    void Refresh();

  private:
    void OnCreated() override;
    void OnPressed();
    void Collect();

    Element<Button> mainButton{this, "mainButton"};
    Element<Node> icon{this, "icon"};
    Element<Text> middleDescription{this, "middleDescription"};
    Element<Text> labelOnGreenButtonRight{this, "labelOnGreenButtonRight"};
    Element<Node> waiting{this, "waiting"};
    Element<TimerText> timer{this, "timer"};
};

}  // namespace Quenvel
