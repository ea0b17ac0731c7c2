#include "economy/memberships/subscription_offer_window.h"

#include "economy/memberships/premium_benefits.h"
#include "ui/localization/localization.h"

namespace Quenvel {

Order SubscriptionOfferWindow::ClubOrder() {
    return {.lasting = {.diamondsPerDay = PremiumBenefits::OfferedDiamondsPerDay()}};
}

void SubscriptionOfferWindow::Offer(events::PaidOffer report, std::vector<Plan> offered) {
    report.screenId = analyticName;
    report.place = GetWindowPath();
    model.emplace(std::move(report));
    plans = std::move(offered);
    for (const Plan& plan : plans) model->AddSubscriptionTier(plan.offeringKey, plan.brings);
    buyButton->SetEnabled(false);
    buyButton->Tapped.Connect(this, &SubscriptionOfferWindow::Buy);
    switcher->SetEnabled(false);
    switcher->Changed.Connect(this, [this](bool isOn) { Choose(isOn ? 0 : 1); });
    Run(Load());
}

const SubscriptionPackageInfo* SubscriptionOfferWindow::InfoOf(std::size_t plan) const {
    return plan < plans.size() ? model->Find(plans[plan].offeringKey) : nullptr;
}

Task<> SubscriptionOfferWindow::Load() {
    Task<bool> loading = model->LoadAllSubscriptions();
    co_await loading;
    if (!InfoOf(0)) {
        co_await NextFrame();  // it must be open to close
        co_return Close();
    }
    buyButton->SetEnabled(true);
    switcher->SetEnabled(InfoOf(1) != nullptr);
    Choose(0);
}

void SubscriptionOfferWindow::Choose(std::size_t plan) {
    chosen = plan;
    const SubscriptionPackageInfo& info = *InfoOf(plan);
    model->SendShown(info.OfferingKey());
    priceLabel->SetText(PriceSentence(info));
    buyButtonLabel->SetText(info.isFreeTrial ? Localization::Translate("BTN_TRY_IT_FREE")
                            : info.hasTrial
                                ? Localization::Translate("BTN_JOIN_FOR", {info.package.introduction->priceText})
                                : Localization::Translate("BTN_BECOME_MEMBER"));
    heartsPerMonthText->SetText(
        Localization::Translate("TXT_CLUB_DIAMONDS", {std::to_string(plans[plan].brings.lasting.diamondsPerDay)}));
    freeTrialIncludedBadge->SetActive(info.isFreeTrial);
    freeTrialLabel->SetText(
        info.isFreeTrial
            ? Localization::Translate("TXT_WITH_FREE_DAYS", {SubscriptionExtension::GetIntroLength(info.package)})
            : SubscriptionExtension::GetPeriodLocalizedName(info.package));
    OnChosen(info);
}

// The store may answer when the window has gone.
void SubscriptionOfferWindow::Buy() {
    model->PurchaseSubscription(plans[chosen].offeringKey, [window = Ref(this)] {
        if (!window) return;
        window->purchaseMade = true;
        window->OnBought();
    });
}

void SubscriptionOfferWindow::Close() {
    if (std::exchange(isClosing, true)) return;
    DefaultAnimatedWindow::Close();
}

}  // namespace Quenvel
