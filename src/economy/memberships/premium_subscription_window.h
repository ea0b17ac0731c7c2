#pragma once

#include "economy/memberships/premium_subscription_data.h"
#include "economy/memberships/subscription_offer_window.h"

namespace Quenvel {

// The plain offer of premium access.
class PremiumSubscriptionWindow : public SubscriptionOfferWindow,
                                  public IParametrizedWindow<PremiumSubscriptionDataJson> {
  public:
    PremiumSubscriptionWindow() : SubscriptionOfferWindow("PremiumWindow") {}
    void HandleParameters() override;
};

}  // namespace Quenvel
