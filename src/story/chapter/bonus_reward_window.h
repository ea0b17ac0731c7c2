#pragma once

#include "ui/windows/default_window.h"

namespace Quenvel {

// Offers diamonds for watching an ad. The parameter is the number of diamonds.
class BonusRewardWindow : public DefaultAnimatedWindow, public IParametrizedWindow<int> {
  public:
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Watch();

    Element<Button> watchButton{this, "watchButton"};
    Element<Text> amountRewardLabel{this, "amountRewardLabel"};
};

}  // namespace Quenvel
