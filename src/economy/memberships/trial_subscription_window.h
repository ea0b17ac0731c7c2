#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

struct TrialOfferDetails {
    std::string screenType;
    std::string screenName;
    std::string firstOfferingKey;   // with a free trial
    std::string secondOfferingKey;  // without a free trial
    DateTime end;
};

// The configuration of trial offers for each player segment.
struct TrialSubscriptionSegmentNode {
    std::string FirstOfferingKey;
    std::string SecondOfferingKey;
    int SubShownTimesToActivate = 0;
};
BOOST_DESCRIBE_STRUCT(TrialSubscriptionSegmentNode, (), (FirstOfferingKey, SecondOfferingKey, SubShownTimesToActivate))
struct TrialSubscriptionInfo {
    int OfferLasting = 0;
    std::map<std::string, TrialSubscriptionSegmentNode> OfferingsSegmentation;
};
BOOST_DESCRIBE_STRUCT(TrialSubscriptionInfo, (), (OfferLasting, OfferingsSegmentation))

// Offers premium access until a fixed date, with or without a free trial. Nothing opens it at the moment.
class TrialSubscriptionWindow : public SubscriptionOfferWindow, public IParametrizedWindow<TrialOfferDetails> {
  public:
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;
    void OnClosing() override;

    Element<TimerText> timer{this, "timer"};
};

}  // namespace Quenvel
