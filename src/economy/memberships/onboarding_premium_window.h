#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/offers_roller.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

struct OnboardingPremiumDataJson {
    std::string ProductID;
    bool IsTrial = false;  // windows go by the package itself
    int HeartsPerDay = 0;
    bool ShowIntroScreen = false;
};
BOOST_DESCRIBE_STRUCT(OnboardingPremiumDataJson, (), (ProductID, IsTrial, HeartsPerDay, ShowIntroScreen))

// The welcome offer holds for a day, from when somebody first asks.
namespace OnboardingPremiumWindowChecker {
bool IsExpired();
DateTime GetExpirationDate();
// None: switched off, or over.
std::optional<OnboardingPremiumDataJson> Offered();
}  // namespace OnboardingPremiumWindowChecker

struct OnboardingPremiumWindowData {
    OnboardingPremiumDataJson config;
    DateTime expirationDate;
    bool skipIntroScreen = false;
};

// Premium access for a limited time. New players first see what it is, then what it costs.
class OnboardingPremiumWindow : public SubscriptionOfferWindow,
                                public IParametrizedWindow<OnboardingPremiumWindowData> {
  public:
    void HandleParameters() override;

  private:
    void OnBackKey() override { Close(); }  // also when there is no button
    void ShowSubscription(bool isShown);

    Element<OffersRoller> pages{this, "pages"};
    Element<Node> previewScreen{this, "previewScreen"};
    Element<Node> subscriptionScreen{this, "subscriptionScreen"};
    Element<Button> openSubscriptionButton{this, "openSubscriptionButton"};
    Element<TimerText> timer{this, "timer"};
};

struct SocialApprovedOnboardingSubscriptionDataContainer {
    std::string PremiumSubscriptionIdTrial;
    std::string PremiumSubscriptionIdNonTrial;
};
BOOST_DESCRIBE_STRUCT(SocialApprovedOnboardingSubscriptionDataContainer, (),
                      (PremiumSubscriptionIdTrial, PremiumSubscriptionIdNonTrial))

// The offer within the onboarding, with free days or without.
class SocialApprovedOnboardingSubscription
    : public SubscriptionOfferWindow,
      public IParametrizedWindow<SocialApprovedOnboardingSubscriptionDataContainer> {
  public:
    SocialApprovedOnboardingSubscription() : SubscriptionOfferWindow("OnboardingSocialApprovePremiumAccessWindow") {}
    void HandleParameters() override;

  private:
    Element<OffersRoller> pages{this, "pages"};
};

}  // namespace Quenvel
