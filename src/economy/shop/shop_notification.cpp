#include "economy/shop/shop_notification.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/events.h"

namespace Quenvel {

void ShopNotification::OnCreated() {
    EventsManager::Get().Subscribe<DailyDiamondsReceivedEvent>(this, &ShopNotification::Refresh);
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &ShopNotification::Refresh);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &ShopNotification::Refresh);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
    Refresh();
}

void ShopNotification::Refresh() {
    static_cast<Node&>(Object()).SetVisible(PremiumBenefits::CanReceiveDailyDiamonds());
}

}  // namespace Quenvel
