#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The diamonds that some memberships bring every few days: why they come.
class SmallShopWithSubsIntervalRewardWindow : public DefaultAnimatedWindow,
                                              public IParametrizedWindow<int>,
                                              public IOverlayWindow {
  public:
    SmallShopWithSubsIntervalRewardWindow() : DefaultAnimatedWindow("SubRebillRewardWindow") {}
    void HandleParameters() override;

  private:
    Element<Text> descriptionLabel{this, "descriptionLabel"};
};

// Pays them in the menu, once however many intervals have passed.
class SmallShopWithSubsIntervalRewardChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
