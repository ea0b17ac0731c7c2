#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// Asks the player whether to leave an offer that won't appear again. The button that returns to it appears after a
// delay.
class UpsellCloseWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    UpsellCloseWindow() : DefaultAnimatedWindow("UpsellExitModal") {}
    static void Ask(std::function<void()> leave);

  private:
    void OnCreated() override;
    void OnBackKey() override { Leave(); }
    void Leave();
    Task<> ShowDismissButton();

    std::function<void()> onOkClick;
    Element<Button> okButton{this, "okButton"};
    Element<Button> dismissButton{this, "dismissButton"};
};

}  // namespace Quenvel
