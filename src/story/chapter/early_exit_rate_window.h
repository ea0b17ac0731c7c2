#pragma once

#include "ui/rating/new_rate_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for a rating when the player leaves a chapter. Shown once per player.
class EarlyExitRateWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    EarlyExitRateWindow() : DefaultAnimatedWindow("EarlyExitRateWindow") {}
    static bool IsDue();

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Submit();

    Element<NewRatePanel> ratePanel{this, "ratePanel"};
    Element<Button> submitButton{this, "submitButton"};
};

}  // namespace Quenvel
