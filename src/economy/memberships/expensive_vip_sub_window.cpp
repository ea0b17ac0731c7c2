#include "economy/memberships/expensive_vip_sub_window.h"

#include "core/config/remote_config_provider.h"
#include "economy/memberships/free_choices.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// Players aren't interrupted while they dress a hero or select an item.
bool IsChoosingInStory() {
    return std::ranges::any_of(WindowsManager::GetOpenWindows(), [](const DefaultWindow* window) {
        return window->analyticName == "CustomizationWindow" || window->analyticName == "ItemSelectionWindow";
    });
}

}  // namespace

void ExpensiveVipSubWindow::HandleParameters() {
    const auto config = RemoteConfigProvider::GetOrDefault<ExpensiveVipConfig>(keys::ExpensiveVIPData);
    choicesLabel->SetText(FreeChoices::DailyText(config.FreeChoicesPerDay));
    oldPriceLabel->SetActive(false);
    std::vector<Plan> offeredPlans{{config.OfferingKey, {.lasting = {.isExpensiveVip = true}}}};
    if (!config.OldPriceProductId.empty()) offeredPlans.push_back({config.OldPriceProductId, {}});
    Offer({.type = "vip_pass_screen"}, std::move(offeredPlans));
}

// Only strikes out a price that the store really charges for the same membership.
void ExpensiveVipSubWindow::OnChosen(const SubscriptionPackageInfo& info) {
    const SubscriptionPackageInfo* const old = InfoOf(1);
    const bool isLower = old && info.package.price < old->package.price && info.package.period == old->package.period &&
                         info.package.entitlement == old->package.entitlement;
    oldPriceLabel->SetActive(isLower);
    if (isLower) oldPriceLabel->SetText(old->package.priceText);
}

bool ExpensiveVipRule::IsAdvertised() {
    return SubscriptionService::Get().CanOffer(AccessKind::VipPass, keys::EnableExpensiveVIP);
}

bool ExpensiveVipRule::CanShow() {
    return IsAdvertised() && !RemoteConfigProvider::IsEnabled(keys::EnableVip2Tiers) && !IsChoosingInStory();
}

// Opens the window with two tiers instead while those are on sale.
void ExpensiveVipRule::Show(const std::string& place, Action closed) {
    if (RemoteConfigProvider::IsEnabled(keys::EnableVip2Tiers)) return Vip2TiersRule().Show(place, std::move(closed));
    WindowsManager::OpenWindow<ExpensiveVipSubWindow>(
        {.place = place, .screenName = "vip_pass", .productKind = "vip_pass"}, place, std::move(closed));
}

}  // namespace Quenvel
