#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Explains the diamonds that some memberships grant every few days.
class SmallShopWithSubsIntervalRewardWindow : public DefaultAnimatedWindow,
                                              public IParametrizedWindow<int>,
                                              public IOverlayWindow {
  public:
    SmallShopWithSubsIntervalRewardWindow() : DefaultAnimatedWindow("SubRebillRewardWindow") {}
    void HandleParameters() override;

  private:
    Element<Text> descriptionLabel{this, "descriptionLabel"};
};

// Grants these diamonds in the menu, only once however many intervals have passed.
class SmallShopWithSubsIntervalRewardChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
