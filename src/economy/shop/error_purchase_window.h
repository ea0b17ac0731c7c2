#pragma once

#include "analytics/events/purchases.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Tells the player why a purchase failed.
class ErrorPurchaseWindow : public DefaultAnimatedWindow,
                            public IParametrizedWindow<events::PurchaseError>,
                            public IOverlayWindow {
  public:
    void HandleParameters() override;

  private:
    Element<Text> title{this, "title"};
    Element<Text> message{this, "message"};
};

}  // namespace Quenvel
