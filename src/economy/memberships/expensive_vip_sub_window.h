#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/offer_window_params.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// The season ticket with free answers each day, in one size.
class ExpensiveVipSubWindow : public SubscriptionOfferWindow, public IParametrizedWindow<OfferWindowParams> {
  public:
    ExpensiveVipSubWindow() : SubscriptionOfferWindow("HighValueVipPassOffer") {}
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;
    void OnBought() override;

    Element<Text> choicesLabel{this, "choicesLabel"};
    Element<Text> oldPriceLabel{this, "oldPriceLabel"};
    std::string offeringKey;
};

class ExpensiveVipRule : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
    static bool IsAdvertised();  // in the menu, also while the two tiers take its place
};

}  // namespace Quenvel
