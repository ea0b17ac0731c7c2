#include "economy/memberships/subscription_checker.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

bool SubscriptionChecker::Check() {
    return !wasShown && !GameServices::Get<SubscriptionService>().HasAccess(AccessKind::PremiumAccess);
}

void SubscriptionChecker::Show(std::function<void()> callbackOnClose) {
    wasShown = true;
    const std::string place = WindowsManager::GetTopWindowPath();
    if (GameServices::Get<SubscriptionService>().OpenSubscriptionWindow(SubscriptionPlacement::MainMenu,
                                                                        GetScreenPath(), std::move(callbackOnClose)))
        AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "main_menu_screen", "forced", place));
}

}  // namespace Quenvel
