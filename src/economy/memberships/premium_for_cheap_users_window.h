#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/premium_for_cheap_users.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// One of the two plans. The toggle of the selected plan is on.
class PremiumForCheapUsersSelector : public Panel {
  public:
    void Show(const SubscriptionPackageInfo* info);

  private:
    Element<Text> durationLabel{this, "durationLabel"};
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Element<Text> planPrice{this, "planPrice"};
};

// Offers premium access in two plans: a month with a free trial, or several months at once.
class PremiumForCheapUsersWindow : public SubscriptionOfferWindow,
                                   public IParametrizedWindow<PremiumForCheapUsersJsonData> {
  public:
    PremiumForCheapUsersWindow() : SubscriptionOfferWindow("CheapPremiumAccessWindow") {}
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;

    Element<PremiumForCheapUsersSelector> trialSelector{this, "trialSelector"};
    Element<PremiumForCheapUsersSelector> paidSelector{this, "paidSelector"};
};

// The rule of this window for the offers waterfall.
class PremiumSubForCheapUsersChecker : public IOfferRule {
  public:
    bool CanShow() override { return PremiumSubForCheapUsers::GetDue().has_value(); }
    void Show(const std::string& place, Action closed) override;
};

}  // namespace Quenvel
