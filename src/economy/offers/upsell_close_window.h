#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// "You won't see this again." One tap leaves; the way back to the offer comes after a moment.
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
