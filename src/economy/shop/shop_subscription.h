#pragma once

#include "economy/memberships/offers_window_model.h"
#include "engine/view/panel.h"

namespace Quenvel {

// A membership that is sold in the shop.
class ShopSubscription : public Panel {
  public:
    void Setup(const SubscriptionProduct& product, const std::string& place, const std::string& screenId);
    void Hide();

  private:
    void OnCreated() override;
    Task<> Load(std::string key);
    void Show(const SubscriptionPackageInfo& info);

    Element<Text> youWillReceiveLabel{this, "youWillReceiveLabel"};
    Element<Text> rewardPerMonth{this, "rewardPerMonth"};
    Element<Text> priceLabel{this, "priceLabel"};
    Element<Button> button{this, "button"};

    std::optional<OffersWindowModel> model;
    std::string offeredKey;  // empty while nothing is loading or shown
    int diamondsPerDay = 0;
    Task<> loading;
};

}  // namespace Quenvel
