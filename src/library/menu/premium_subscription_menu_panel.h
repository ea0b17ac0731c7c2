#pragma once

#include "economy/memberships/subscription_service.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The card in the library that offers premium access, with the price for this player.
class PremiumSubscriptionMenuPanel : public Panel {
  public:
    static bool IsDue();  // whether there is an offer and the player isn't a member yet
    void Refresh() { loading = Load(); }
    Signal<> Unavailable;  // it isn't on sale at the moment

  private:
    void OnCreated() override;
    void RefreshIfChanged();
    Task<> Load();
    void OnPressed();

    Element<Text> priceLabel{this, "priceLabel"};
    Element<Text> buttonLabel{this, "buttonLabel"};
    Element<Button> button{this, "button"};
    std::string offeredKey;  // the offering on the card
    Task<> loading;
};

}  // namespace Quenvel
