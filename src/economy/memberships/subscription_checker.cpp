#include "economy/memberships/subscription_checker.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

bool SubscriptionChecker::Check() {
    return !SubscriptionOffered::Get().inThisRun && !SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess);
}

void SubscriptionChecker::Show(std::function<void()> callbackOnClose) {
    SubscriptionOffered::Get().inThisRun = true;
    const std::string path = WindowsManager::GetTopWindowPath();
    const std::string& tab = AnalyticsContext::Get().currentPlace;
    if (SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::MainMenu, tab,
                                                          std::move(callbackOnClose)))
        AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "main_menu_screen", "forced", path));
}

}  // namespace Quenvel
