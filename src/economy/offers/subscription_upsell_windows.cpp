#include "economy/offers/subscription_upsell_windows.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "core/utils/numbers.h"
#include "economy/memberships/free_choices.h"
#include "economy/offers/upsell_close_window.h"
#include "economy/offers/upsells.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {

void SubscriptionUpsell::OnCreated() { askAndCloseButton->Tapped.Connect(this, &SubscriptionUpsell::AskAndClose); }

void SubscriptionUpsell::AskAndClose() {
    UpsellCloseWindow::Ask([window = Ref(this)] {
        if (window) window->Close();
    });
}

// The offer stays available after the countdown: only the countdown disappears.
void SubscriptionUpsell::StartCountdown(int seconds) {
    timerHolder->SetVisible(seconds > 0);
    timer->StartCountdown(seconds, [this] { timerHolder->SetVisible(false); });
}

void VipUpsellWindow::OnStarted() {
    const UpsellData data = UpsellData::Load();
    constexpr int diamondsPerChoice = 510;  // the value of one free choice a day for a month, in diamonds
    const int worth = RoundToStep(data.vipChoicesCount * diamondsPerChoice, 100);
    StartCountdown(data.vipSubscriptionTimerSec);
    choicesLabel->SetText(FreeChoices::DailyText(data.vipChoicesCount));
    diamondsLabel->SetText(Localization::Translate("TXT_VIP_UPSELL_DIAMONDS", {AmountText(worth)}));
    Offer({.type = "Upsell", .value = LocalSettings::ThisRun().lastPurchasedPremiumUuid},
          {{data.vipSubscriptionId,
            {.lasting = {.vip2Tiers = Vip2TiersBenefits{.ChoicesPerDay = data.vipChoicesCount,
                                                        .DiamondsValue = worth,
                                                        .UnlimitedTickets = true,
                                                        .ContentUnlocked = true,
                                                        .PremiumCustomization = true}}}}});
}

void VipUpsellWindow::OnChosen(const SubscriptionPackageInfo& info) {
    AnalyticsSender::SendEvent(events::SubscriptionScreenShown(analyticName, analyticName));
    pricePerDayLabel->SetText(
        Localization::Translate("TXT_JUST_DAY", {SubscriptionExtension::GetPricePerDay(info.package)}));
}

void UpsellPremiumSubscription::OnStarted() {
    constexpr int days = 30;
    const UpsellData data = UpsellData::Load();
    const Order order = PremiumAccessOrder();
    StartCountdown(data.premiumSubscriptionTimerSec);
    rewardPerMonthsLabel->SetText(
        Localization::Translate("TXT_CLUB_UPSELL_MONTH", {AmountText(order.lasting.diamondsPerDay * days)}));
    Offer({.type = "Upsell", .value = LocalSettings::ThisRun().lastPurchasedVipUuid},
          {{data.premiumSubscriptionId, order}});
}

// Only names the diamonds of a day, because `rewardPerMonthsLabel` names those of a month.
void UpsellPremiumSubscription::OnChosen(const SubscriptionPackageInfo&) {
    const int daily = PremiumAccessOrder().lasting.diamondsPerDay;
    heartsPerMonthText->SetText(Localization::Translate("TXT_CLUB_DIAMONDS", {AmountText(daily)}));
}

}  // namespace Quenvel
