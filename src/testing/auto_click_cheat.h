#pragma once

#include "engine/view/bars.h"
#include "engine/view/panel.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// Reads automatically: at regular intervals, it taps all buttons under its pointer and advances the story. The tester
// can drag the pointer.
class AutoClickCheat : public Panel {
  private:
    Element<Node> pointer{this, "pointer"};
    Element<Node> pulse{this, "pulse"};
    Element<Toggle> enableToggle{this, "enableToggle"};
    Element<Slider> speedControl{this, "speedControl"};
    Element<Text> speedText{this, "speedText"};

    void OnCreated() override;
    void OnUpdate(double seconds) override;
    void UpdateSpeed(float share);
    void Click();

    double timerDelay = 0.5;  // seconds between two taps
    double timer = 0;         // since the last one
};

}  // namespace Quenvel
