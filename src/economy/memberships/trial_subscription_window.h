#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

struct TrialOfferDetails {
    std::string screenType;
    std::string screenName;
    std::string firstOfferingKey;   // with free days
    std::string secondOfferingKey;  // without
    DateTime end;
};

// How offers with free days are configured for each segment.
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

// Premium access until a certain moment, with free days or without.
class TrialSubscriptionWindow : public SubscriptionOfferWindow, public IParametrizedWindow<TrialOfferDetails> {
  public:
    void HandleParameters() override;

  private:
    void OnChosen(const SubscriptionPackageInfo& info) override;
    void OnClosing() override;

    Element<TimerText> timer{this, "timer"};
};

}  // namespace Quenvel
