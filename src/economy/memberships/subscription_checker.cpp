#include "economy/memberships/subscription_checker.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

bool SubscriptionChecker::Check() {
    return !Game::The<SubscriptionOffered>().inThisRun &&
           !GameServices::Get<SubscriptionService>().HasAccess(AccessKind::PremiumAccess);
}

void SubscriptionChecker::Show(std::function<void()> callbackOnClose) {
    Game::The<SubscriptionOffered>().inThisRun = true;
    const std::string path = WindowsManager::GetTopWindowPath();
    const std::string& tab = Game::The<AnalyticsContext>().currentPlace;
    if (GameServices::Get<SubscriptionService>().OpenSubscriptionWindow(SubscriptionPlacement::MainMenu, tab,
                                                                        std::move(callbackOnClose)))
        AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "main_menu_screen", "forced", path));
}

}  // namespace Quenvel
