#pragma once

#include "economy/memberships/subscription_service.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The card in the library that leads to premium access, with its price for this player.
class PremiumSubscriptionMenuPanel : public Panel {
  public:
    static bool IsDue();  // for players who could become members
    void Refresh() { loading = Load(); }
    Signal<> Missing;  // it can't be bought now

  private:
    void OnCreated() override;
    Task<> Load();
    void OnPressed();

    Element<Text> priceLabel{this, "priceLabel"};
    Element<Text> buttonLabel{this, "buttonLabel"};
    Element<Button> button{this, "button"};
    Task<> loading;
};

}  // namespace Quenvel
