#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/memberships/premium_sub_carousel.h"
#include "economy/memberships/premium_subscription_window.h"
#include "economy/memberships/trial_subscription_window.h"
#include "ui/windows/windows_manager.h"

// Selects the window that offers a membership. Only this file includes all of these windows.
namespace Quenvel {

namespace {

using Closed = std::function<void()>;

// If an offer is already open, returns it, and also calls the new `closed` when it closes.
template <class... Windows>
DefaultWindow* FindOpen(const std::string&, const Closed& closed) {
    for (DefaultWindow* const window : {static_cast<DefaultWindow*>(WindowsManager::GetOpenWindow<Windows>())...}) {
        if (!window) continue;
        window->onClosed = [previous = std::exchange(window->onClosed, {}), closed] {
            if (previous) previous();
            if (closed) closed();
        };
        return window;
    }
    return nullptr;
}

DefaultWindow* OpenInOnboarding(const std::string& place, const Closed& closed) {
    const auto data = RemoteConfigProvider::Get<SocialApprovedOnboardingSubscriptionDataContainer>(
        keys::SocialApprovedOnboardingSubscriptionData);
    if (!data || !ScenesService::IsOnboardingSceneActive() ||
        !RemoteConfigProvider::IsEnabled(keys::EnableSocialApprovedOnboardingSubscription))
        return nullptr;
    return &WindowsManager::OpenWindow<SocialApprovedOnboardingSubscription>(*data, place, closed);
}

DefaultWindow* OpenWelcome(const std::string& place, const Closed& closed) {
    const auto data = OnboardingPremiumWindowChecker::Offered();
    if (!data) return nullptr;
    OnboardingPremiumWindowChecker::Start();
    return &WindowsManager::OpenWindow<OnboardingPremiumWindow>(
        {.config = *data, .expirationDate = OnboardingPremiumWindowChecker::GetExpirationDate()}, place, closed);
}

DefaultWindow* OpenCarousel(const std::string& place, const Closed& closed) {
    PremiumSubCarouselDataHub::StartTurnIfNeeded();
    const auto turn = PremiumSubCarouselDataHub::GetDueTurn();
    if (!turn) return nullptr;
    if (turn->offer == PremiumSubCarouselType::ClearSub)
        return &WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.place = place,
                                                                      .screenName = "ClearPremiumAccessWindow",
                                                                      .productKind = "premium_subscription",
                                                                      .offeringKey = turn->offeringKey},
                                                                     place, closed);
    auto data = RemoteConfigProvider::Get<OnboardingPremiumDataJson>(keys::OnboardingPremiumData);
    if (!data) return nullptr;
    data->ProductID = turn->offeringKey;
    return &WindowsManager::OpenWindow<OnboardingPremiumWindow>(
        {.config = *data, .expirationDate = turn->end, .skipIntroScreen = true}, place, closed);
}

DefaultWindow* OpenPremium(const std::string& place, const Closed& closed) {
    const auto data = RemoteConfigProvider::Get<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData);
    if (!data || !RemoteConfigProvider::IsEnabled(keys::EnablePremiumSubscription) ||
        ScenesService::IsOnboardingSceneActive())
        return nullptr;
    return &WindowsManager::OpenWindow<PremiumSubscriptionWindow>(*data, place, closed);
}

// Each function opens its window, or returns nullptr if it doesn't fit the player. The first window counts.
constexpr DefaultWindow* (*openers[])(const std::string& place, const Closed& closed) = {
    FindOpen<TrialSubscriptionWindow, PremiumSubscriptionWindow, ClearPremiumAccessWindow, OnboardingPremiumWindow>,
    OpenInOnboarding,
    OpenWelcome,
    OpenCarousel,
    OpenPremium,
};

}  // namespace

DefaultWindow* SubscriptionService::OpenSubscriptionWindow(SubscriptionPlacement, const std::string& place,
                                                           std::function<void()> closed) {
    if (!HasAccess(AccessKind::PremiumAccess) && !ConnectivityService::IsSubscriptionRestrictedCountry())
        for (const auto open : openers)
            if (DefaultWindow* const window = open(place, closed)) return window;
    if (closed) closed();
    return nullptr;
}

std::string SubscriptionService::GetOfferedKey() const {
    if (HasAccess(AccessKind::PremiumAccess) || ConnectivityService::IsSubscriptionRestrictedCountry()) return "";
    if (const auto welcome = OnboardingPremiumWindowChecker::Offered()) return welcome->ProductID;
    if (const auto turn = PremiumSubCarouselDataHub::GetDueTurn()) return turn->offeringKey;
    if (!AreMembershipsOnSale()) return "";
    return RemoteConfigProvider::Get<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData)->GetSubKey();
}

}  // namespace Quenvel
