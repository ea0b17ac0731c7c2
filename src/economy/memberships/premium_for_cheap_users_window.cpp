#include "economy/memberships/premium_for_cheap_users_window.h"

#include "analytics/screen_path.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void PremiumForCheapUsersSelector::Show(const SubscriptionPackageInfo* info) {
    Root().SetActive(info != nullptr);
    if (!info) return;
    Root().SetInteractive(true);
    durationLabel->SetText(SubscriptionExtension::GetPeriodLocalizedName(info->package));
    descriptionLabel->SetText(
        info->hasTrial
            ? SubscriptionExtension::GetIntroPriceText(*info)
            : Localization::Translate("TXT_JUST_DAY", {SubscriptionExtension::GetPricePerDay(info->package)}));
    planPrice->SetText(info->package.priceText);
}

void PremiumForCheapUsersWindow::HandleParameters() {
    const Order order{.lasting = {.diamondsPerDay = parameters.HeartsPerDay}};
    std::size_t plan = 0;
    for (Element<PremiumForCheapUsersSelector>* const selector : {&trialSelector, &paidSelector}) {
        Toggle& toggle = static_cast<Toggle&>((*selector)->Root());
        toggle.SetInteractive(false);  // until the price is loaded
        toggle.Changed.Connect(this, [this, plan = plan++](bool isOn) {
            if (isOn) Choose(plan);
        });
    }
    Offer({.type = "premium_access_screen"},
          {{parameters.TrialSubscriptionId, order}, {parameters.PaidSubscriptionId, order}});
}

void PremiumForCheapUsersWindow::OnChosen(const SubscriptionPackageInfo&) {
    trialSelector->Show(InfoOf(0));
    paidSelector->Show(InfoOf(1));
}

void PremiumSubForCheapUsersChecker::Show(const std::string&, Action closed) {
    if (const auto data = PremiumSubForCheapUsers::GetDue()) {
        PremiumSubForCheapUsers::OnOfferShown();
        WindowsManager::OpenWindow<PremiumForCheapUsersWindow>(*data, GetScreenPath(), std::move(closed));
    } else if (closed) {
        closed();
    }
}

}  // namespace Quenvel
