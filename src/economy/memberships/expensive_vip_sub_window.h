#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/offer_window_params.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// Offers the VIP pass with a fixed number of free choices per day.
class ExpensiveVipSubWindow : public SubscriptionOfferWindow, public IParametrizedWindow<OfferWindowParams> {
  public:
    ExpensiveVipSubWindow() : SubscriptionOfferWindow("HighValueVipPassOffer") {}
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;

    Element<Text> choicesLabel{this, "choicesLabel"};
    Element<Text> oldPriceLabel{this, "oldPriceLabel"};
};

class ExpensiveVipRule : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
    static bool IsAdvertised();  // whether the menu offers it, even if `Vip2TiersWindow` is shown instead
};

}  // namespace Quenvel
