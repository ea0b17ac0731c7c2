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

bool IsExpired() {
    if (ConnectivityService::IsListedIpPrefix()) return true;
    UserData::Get().premiumData.onboardingLimitedOfferShownDate.Set(GameTimeService::Now());  // the first one stays
    const DateTime end = GetExpirationDate();
    return end < GameTimeService::Now() || end > GameTimeService::Now().PlusDays(2);  // shown when the clock was wrong
}

std::optional<OnboardingPremiumDataJson> Offered() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableOnboardingPremium)) return std::nullopt;
    auto data = RemoteConfigProvider::Get<OnboardingPremiumDataJson>(keys::OnboardingPremiumData);
    return data && !IsExpired() ? data : std::nullopt;
}

}  // namespace OnboardingPremiumWindowChecker

void OnboardingPremiumWindow::HandleParameters() {
    pages->Setup(true);
    timer->StartCountdownTo(parameters.expirationDate, [this] { Close(); });
    const bool hasIntroduction = parameters.config.ShowIntroScreen && !parameters.skipIntroScreen;
    ShowSubscription(!hasIntroduction || !ScenesService::IsOnboardingSceneActive());
    openSubscriptionButton->Tapped.Connect(this, [this] { ShowSubscription(true); });
    // Then only the back key leads past the offer.
    if (RemoteConfigProvider::IsEnabled(keys::EnableHardwallForMen) && UserData::Get().commonData.menGenderSelected &&
        ScenesService::IsOnboardingSceneActive())
        closeButton->SetActive(false);
    Offer({.type = "premium_access_screen"},
          {{parameters.config.ProductID, {.lasting = {.diamondsPerDay = parameters.config.HeartsPerDay}}}});
}

void OnboardingPremiumWindow::ShowSubscription(bool isShown) {
    previewScreen->SetActive(!isShown);
    subscriptionScreen->SetActive(isShown);
}

void SocialApprovedOnboardingSubscription::HandleParameters() {
    pages->Setup(true);
    Offer({.type = "premium_access_screen"}, {{parameters.PremiumSubscriptionIdTrial, ClubOrder()},
                                              {parameters.PremiumSubscriptionIdNonTrial, ClubOrder()}});
}

}  // namespace Quenvel
