#include "economy/shop/shop_premium_access_panel.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"
#include "ui/motion/flight_target.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

SubscriptionService& Subscriptions() { return SubscriptionService::Get(); }
constexpr int daysOfAMonth = 30;

}  // namespace

void ShopPremiumAccessPanel::OnCreated() { mainButton->Tapped.Connect(this, &ShopPremiumAccessPanel::OnPressed); }

void ShopPremiumAccessPanel::Refresh() {
    const bool isMember = Subscriptions().HasAccess(AccessKind::PremiumAccess);
    const bool canCollect = PremiumBenefits::CanReceiveDailyDiamonds();
    const int daily = isMember ? *UserData::Get().premiumData.heartPerDay : PremiumBenefits::OfferedDiamondsPerDay();
    const auto setAmount = [](Text& label, const char* key, int amount) {
        label.SetText(Localization::Translate(key, {AmountText(amount)}));
    };
    if (isMember)
        middleDescription->SetText(Localization::Translate(canCollect ? "TXT_CLUB_TODAY" : "TXT_CLUB_COLLECTED"));
    else
        setAmount(*middleDescription, "TXT_CLUB_MONTHLY", daily * daysOfAMonth);
    setAmount(*labelOnGreenButtonRight, isMember ? "TXT_CLUB_COLLECT" : "TXT_CLUB_JOIN", daily);
    labelOnGreenButtonRight->SetActive(!isMember || canCollect);
    waiting->SetActive(isMember && !canCollect);
    if (isMember && !canCollect)
        timer->StartCountdownTo(GameTimeService::Now().Midnight().PlusDays(1), [this] { Refresh(); });
}

void ShopPremiumAccessPanel::OnPressed() {
    if (Subscriptions().HasAccess(AccessKind::PremiumAccess)) return Collect();
    AnalyticsSender::SendEvent(
        events::OfferShownDetails("premium_pass", "shop", "pressed", WindowsManager::GetTopWindowPath()));
    Subscriptions().OpenSubscriptionWindow(SubscriptionPlacement::Shop, AnalyticsContext::Get().currentPlace,
                                           [panel = Ref(this)] {
                                               if (panel) panel->Refresh();
                                           });
}

void ShopPremiumAccessPanel::Collect() {
    PremiumBenefits::ClaimDailyDiamonds([from = icon->OnStage()]() -> Task<> {
        const Node* const wallet = FindFlightTarget("diamonds");
        if (!wallet) co_return;
        const Promise<bool> arrived;
        Fly("interface/diamond", from, wallet->OnStage(), [arrived] { arrived.Set(true); });
        co_await arrived;
    });
    Refresh();
}

}  // namespace Quenvel
