#include "economy/shop/shop_notification.h"

#include "core/game_core.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void ShopNotification::OnCreated() {
    GameCore::Events().Subscribe<DailyDiamondsReceivedEvent>(this,
                                                             [this](const DailyDiamondsReceivedEvent&) { Refresh(); });
    GameServices::Get<SubscriptionService>().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
    // A new day may have started since the last window was opened.
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { Refresh(); });
    Refresh();
}

void ShopNotification::Refresh() {
    static_cast<Node&>(Object()).SetVisible(PremiumBenefits::CanReceiveDailyDiamonds());
}

}  // namespace Quenvel
