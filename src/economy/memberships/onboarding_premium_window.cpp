#include "economy/memberships/onboarding_premium_window.h"

#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace OnboardingPremiumWindowChecker {

DateTime GetExpirationDate() {
    constexpr double expirationHours = 24;
    return UserData::Get().premiumData.onboardingLimitedOfferShownDate->PlusSeconds(expirationHours * 3600);
}

static bool IsExpired() {
    if (ConnectivityService::IsListedIpPrefix()) return true;
    if (UserData::Get().premiumData.onboardingLimitedOfferShownDate == DateTime()) return false;
    const DateTime end = GetExpirationDate();
    // An end in the far future means that the date was stored while the clock was wrong.
    return end < GameTimeService::Now() || end > GameTimeService::Now().PlusDays(2);
}

std::optional<OnboardingPremiumDataJson> Offered() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableOnboardingPremium)) return std::nullopt;
    auto data = RemoteConfigProvider::Get<OnboardingPremiumDataJson>(keys::OnboardingPremiumData);
    return data && !IsExpired() ? data : std::nullopt;
}

// Only the first date is kept.
void Start() {
    if (Offered()) UserData::Get().premiumData.onboardingLimitedOfferShownDate.Set(GameTimeService::Now());
}

}  // namespace OnboardingPremiumWindowChecker

void OnboardingPremiumWindow::HandleParameters() {
    pages->Setup(true);
    timer->StartCountdownTo(parameters.expirationDate, [this] { Run(CloseAfterPurchase()); });
    const bool hasIntroScreen = parameters.config.ShowIntroScreen && !parameters.skipIntroScreen;
    ShowSubscription(!hasIntroScreen || !ScenesService::IsOnboardingSceneActive());
    openSubscriptionButton->Tapped.Connect(this, [this] { ShowSubscription(true); });
    // In this case, only the back key closes the offer.
    if (RemoteConfigProvider::IsEnabled(keys::EnableHardwallForMen) && UserData::Get().commonData.menGenderSelected &&
        ScenesService::IsOnboardingSceneActive())
        closeButton->SetActive(false);
    Offer({.type = "premium_access_screen", .place = source},
          {{parameters.config.ProductID, {.lasting = {.diamondsPerDay = parameters.config.HeartsPerDay}}}});
}

void OnboardingPremiumWindow::ShowSubscription(bool isShown) {
    previewScreen->SetActive(!isShown);
    subscriptionScreen->SetActive(isShown);
}

void SocialApprovedOnboardingSubscription::HandleParameters() {
    pages->Setup(true);
    Offer({.type = "premium_access_screen"}, {{parameters.PremiumSubscriptionIdTrial, PremiumAccessOrder()},
                                              {parameters.PremiumSubscriptionIdNonTrial, PremiumAccessOrder()}});
}

}  // namespace Quenvel
