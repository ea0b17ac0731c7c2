#pragma once

#include "economy/memberships/subscription_offer_window.h"
#include "ui/widgets/offers_roller.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

struct OnboardingPremiumDataJson {
    std::string ProductID;
    bool IsTrial = false;  // not used: windows check the package itself
    int HeartsPerDay = 0;
    bool ShowIntroScreen = false;
};
BOOST_DESCRIBE_STRUCT(OnboardingPremiumDataJson, (), (ProductID, IsTrial, HeartsPerDay, ShowIntroScreen))

// The welcome offer runs for one day from the first time that the library or a window shows it.
namespace OnboardingPremiumWindowChecker {
void Start();  // does nothing if the offer is disabled or has started before
DateTime GetExpirationDate();
// Returns nullopt if the offer is disabled or has expired.
std::optional<OnboardingPremiumDataJson> Offered();
}  // namespace OnboardingPremiumWindowChecker

struct OnboardingPremiumWindowData {
    OnboardingPremiumDataJson config;
    DateTime expirationDate;
    bool skipIntroScreen = false;
};

// Offers premium access for a limited time. New players see an introduction first, then the price.
class OnboardingPremiumWindow : public SubscriptionOfferWindow,
                                public IParametrizedWindow<OnboardingPremiumWindowData> {
  public:
    void HandleParameters() override;

  private:
    void OnBackKey() override { Close(); }  // even if the close button is hidden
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

// The offer during the onboarding, with or without a free trial.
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
