#include "economy/memberships/free_choices.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/screen_path.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/user_data.h"

namespace Quenvel::FreeChoices {

namespace {

constexpr double weekOfFreeChoices = 7 * 24 * 3600;

bool HasAccess(AccessKind kind) {
    const auto* const subscriptions = GameServices::Get<SubscriptionService>();
    return subscriptions && subscriptions->HasAccess(kind);
}

}  // namespace

bool HasAny(Stock stock) {
    const PremiumData& premium = UserData::Get().premiumData;
    if (stock == Stock::Vip2Tiers)
        return premium.vip2TiersDataHub.freeChoicesAmount > 0 && premium.vip2TiersDataHub.vip2TiersActive;
    return premium.expensiveVipDataHub.freeChoicesAmount > 0 && premium.expensiveVipDataHub.expensiveVipBought &&
           HasAccess(AccessKind::VipPass);
}

bool TryUse(Stock stock, const std::string& answer) {
    if (!HasAny(stock)) return false;
    PremiumData& premium = UserData::Get().premiumData;
    Stored<int>& left = stock == Stock::Vip2Tiers ? premium.vip2TiersDataHub.freeChoicesAmount
                                                  : premium.expensiveVipDataHub.freeChoicesAmount;
    left.Set(left - 1);
    const std::string place = GetScreenPath();
    AnalyticsSender::SendEvent(events::BalanceSpent2({.amount = 1,
                                                      .currency = "free_choices",
                                                      .itemType = "answer",
                                                      .itemId = answer,
                                                      .place = place,
                                                      .balanceAfter = left,
                                                      .kind = stock == Stock::Vip2Tiers ? "vip_2_tiers" : "vip"}));
    return true;
}

bool AreAllFree() {
    const DateTime& start = UserData::Get().premiumData.freeChoicesStartDateDate;
    return start != DateTime() && GameTimeService::Now().SecondsSince(start) <= weekOfFreeChoices &&
           HasAccess(AccessKind::PremiumAccess);
}

}  // namespace Quenvel::FreeChoices
