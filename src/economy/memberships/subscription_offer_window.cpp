#include "economy/memberships/subscription_offer_window.h"

#include "economy/memberships/premium_benefits.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"

namespace Quenvel {

Order SubscriptionOfferWindow::PremiumAccessOrder() {
    return {.lasting = {.diamondsPerDay = PremiumBenefits::OfferedDiamondsPerDay()}};
}

void SubscriptionOfferWindow::Offer(events::PaidOffer report, std::vector<Plan> offeredPlans) {
    report.screenId = analyticName;
    if (report.place.empty()) report.place = GetWindowPath();
    model.emplace(std::move(report));
    plans = std::move(offeredPlans);
    // Analytics see each plan as the only product, because just the selected one is for sale.
    for (const Plan& plan : plans) model->AddSubscriptionTier(plan.offeringKey, plan.order, {.placement = "1"});
    buyButton->SetEnabled(false);
    buyButton->Tapped.Connect(this, [this] {
        // Of the memberships sold here, analytics only store VIP passes as the player's membership.
        const bool isVip = KindOf(InfoOf(selected)->package) == AccessKind::VipPass;
        model->PurchaseSubscription(selected, PurchaseCallback(isVip ? plans[selected].offeringKey : ""));
    });
    switcher->SetEnabled(false);
    switcher->Changed.Connect(this, [this](bool isOn) { Choose(isOn ? 0 : 1); });
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind kind, bool isActive) {
        const SubscriptionPackageInfo* const info = InfoOf(selected);
        if (isActive && info && KindOf(info->package) == kind) Run(CloseAfterPurchase());
    });
    LoadOffer();
}

const SubscriptionPackageInfo* SubscriptionOfferWindow::InfoOf(std::size_t plan) const {
    return plan < plans.size() ? model->Find(plans[plan].offeringKey) : nullptr;
}

bool SubscriptionOfferWindow::ShowOffer(bool) {
    if (!InfoOf(0)) return false;
    buyButton->SetEnabled(true);
    switcher->SetEnabled(InfoOf(1) != nullptr);
    Choose(0);
    return true;
}

void SubscriptionOfferWindow::Choose(std::size_t plan) {
    selected = plan;
    const SubscriptionPackageInfo& info = *InfoOf(plan);
    const bool isVip = KindOf(info.package) == AccessKind::VipPass;
    priceLabel->SetText(PriceSentence(info));
    buyButtonLabel->SetText(info.isFreeTrial ? Localization::Translate("BTN_TRY_IT_FREE")
                            : info.hasTrial
                                ? Localization::Translate("BTN_JOIN_FOR", {info.package.introduction->priceText})
                                : Localization::Translate(isVip ? "TXT_TAKE_SEASON_TICKET" : "BTN_BECOME_MEMBER"));
    constexpr int daysPerMonth = 30;
    const int daily = PremiumBenefits::DiamondsPerDay(plans[plan].order.lasting.diamondsPerDay);
    heartsPerMonthText->SetText(
        Localization::Translate("TXT_HEARTS_MONTHLY", {AmountText(daily * daysPerMonth), AmountText(daily)}));
    freeTrialIncludedBadge->SetActive(info.isFreeTrial);
    freeTrialLabel->SetText(
        info.isFreeTrial
            ? Localization::Translate("TXT_WITH_FREE_DAYS", {SubscriptionExtension::GetIntroLength(info.package)})
            : SubscriptionExtension::GetPeriodLocalizedName(info.package));
    OnChosen(info);
    model->SendShown(plan);
}

}  // namespace Quenvel
