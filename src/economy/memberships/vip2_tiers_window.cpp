#include "economy/memberships/vip2_tiers_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "core/config/remote_config_provider.h"
#include "economy/memberships/free_choices.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/motion/tween.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr const char* betterDealName = "HighValueVipCrossSaleOffer";
constexpr std::size_t cheapTier = 0, luxTier = 1;  // in the model

}  // namespace

void Vip2BenefitsViewController::Show(const Vip2TiersBenefits& benefits) {
    choices->SetText(FreeChoices::DailyText(benefits.ChoicesPerDay));
    choices->SetActive(benefits.ChoicesPerDay > 0);
    diamonds->SetText(Localization::Translate("TXT_DIAMONDS_VALUE_FORM", {AmountText(benefits.DiamondsValue)}));
    diamonds->SetActive(benefits.DiamondsValue > 0);
    unlimited->SetActive(benefits.UnlimitedTickets);
    content->SetActive(benefits.ContentUnlocked);
    customization->SetActive(benefits.PremiumCustomization || benefits.UnlimitedCustomization);
    customization->SetText(
        Localization::Translate(benefits.UnlimitedCustomization ? "TXT_ALL_LOOKS_FREE" : "TXT_PREM_CUSTOMIZATION"));
}

// --- Opening ---------------------------------------------------------------------------------------------------------

void Vip2TiersWindow::HandleParameters() {
    model.emplace(events::PaidOffer{.screenId = analyticName, .type = "vip_pass_screen", .place = GetWindowPath()});
    tiers = Vip2TiersData::Get();
    if (!tiers) {
        closeWithoutAnimation = true;
        return Close();
    }
    highValue = CrossSaleJsonData::Get();
    PremiumData& premium = UserData::Get().premiumData;
    premium.highValueVip2ShownCount.Add(1);
    isLuxCheaper = highValue && !highValue->ReplacedLuxOfferingKey.empty() &&
                   premium.highValueVip2ShownCount >= highValue->ShowReplacedLuxAfterShows;
    leftBenefitsView->Show(tiers->Cheap.Vip2TiersBenefits);
    rightBenefitsView->Show(tiers->Lux.Vip2TiersBenefits);

    for (const Tier* const tier : {&tiers->Cheap, &tiers->Lux})
        model->AddSubscriptionTier(KeyOf(*tier), OrderOf(*tier));
    if (isLuxCheaper) model->AddSubscriptionTier(tiers->Lux.OfferingKey);  // only to compare its price
    betterDeal.emplace(events::PaidOffer{
        .screenId = betterDealName, .uuid = model->Uuid(), .type = "vip_pass_screen", .place = GetWindowPath()});
    betterDeal->AddSubscriptionTier(KeyOf(BetterDeal()), OrderOf(BetterDeal()));
    buyButton->SetEnabled(false);
    LoadOffer();
}

// Loads the prices of everything that this window can sell before the player can tap anything.
Task<bool> Vip2TiersWindow::LoadPrices() {
    const bool areTiersLoaded = co_await model->LoadAllSubscriptions();
    const bool isBetterDealLoaded = co_await betterDeal->LoadAllSubscriptions();
    co_return (areTiersLoaded && isBetterDealLoaded);
}

bool Vip2TiersWindow::ShowOffer(bool isComplete) {
    if (!isComplete) return false;
    ShowPrices();
    for (const std::size_t tier : {cheapTier, luxTier}) {
        AnalyticsSender::SendEvent(events::SubscriptionScreenShown(analyticName, analyticName));
        model->SendShown(tier);
    }
    Choose(tiers->Lux);
    buyButton->SetEnabled(true);
    buyButton->Tapped.Connect(this, &Vip2TiersWindow::BuyChosen);
    for (const auto& [box, tier] : {std::pair{&cheap, &tiers->Cheap}, {&lux, &tiers->Lux}})
        (*box)->Tapped.Connect(this, [this, tier] {
            Choose(*tier);
            BuyChosen();
        });
    back->Tapped.Connect(this, [this] {
        CloseBetterDeal();
        betterDeal->SendClosed();
    });
    buy->Tapped.Connect(this, [this] {
        CloseBetterDeal();
        betterDeal->PurchaseSubscription(0, PurchaseCallback(BetterDeal().OfferingKey));
    });
    close->Tapped.Connect(this, [this] {
        CloseBetterDeal();
        betterDeal->SendClosed();
        model->PurchaseSubscription(cheapTier, PurchaseCallback(tiers->Cheap.OfferingKey));
    });
    return true;
}

const std::string& Vip2TiersWindow::KeyOf(const Tier& tier) const {
    return isLuxCheaper && &tier == &tiers->Lux ? highValue->ReplacedLuxOfferingKey : tier.OfferingKey;
}

Order Vip2TiersWindow::OrderOf(const Tier& tier) const {
    Order order{.lasting = {.vip2Tiers = tier.Vip2TiersBenefits}};
    if (highValue && &tier == &tiers->Cheap)
        order.luxury = LuxuryDays{tiers->Lux.Vip2TiersBenefits, highValue->LuxBenefitsForCheapOfferDays};
    return order;
}

// Only strikes out a price that the store still charges for the same period.
void Vip2TiersWindow::ShowPrices() {
    leftPriceLabel->SetText(PriceSentence(InfoOf(tiers->Cheap)));
    const std::string price = PriceSentence(InfoOf(tiers->Lux));
    rightPriceLabel->SetText(price);
    newPriceLabel->SetText(price);
    const MembershipPackage& now = InfoOf(tiers->Lux).package;
    const MembershipPackage& before = model->Find(tiers->Lux.OfferingKey)->package;
    const bool isLower = now.price < before.price && now.period == before.period;
    normalContainer->SetActive(!isLower);
    discountContainer->SetActive(isLower);
    if (!isLower) return;
    oldPriceLabel->SetText(before.priceText);
    discountLabel->SetActive(highValue->LuxDiscountPercentage > 0);
    discountLabel->SetText(
        Localization::Translate("TXT_SAVE_PERCENT", {std::to_string(highValue->LuxDiscountPercentage)}));
}

// --- Buying ----------------------------------------------------------------------------------------------------------

void Vip2TiersWindow::Choose(const Tier& tier) {
    chosen = &tier;
    const bool isCheap = chosen == &tiers->Cheap;
    cheap->SetOn(isCheap);
    lux->SetOn(!isCheap);
    const SubscriptionPackageInfo& info = InfoOf(tier);
    const std::string key = RemoteConfigProvider::GetOrDefault<std::string>(info.hasTrial ? keys::VipButtonTrialKey
                                                                                          : keys::VipButtonNoTrialKey);
    const std::string text = Localization::Translate(
        key, {Localization::Translate(isCheap ? "TXT_VIP_STALLS" : "TXT_VIP_BOX"), PriceSentence(info)});
    buyButton->SetText(text.empty() ? Localization::Translate("BTN_BECOME_MEMBER") : text);
}

void Vip2TiersWindow::BuyChosen() {
    if (chosen == &tiers->Cheap)
        OfferBetterDeal();
    else
        model->PurchaseSubscription(luxTier, PurchaseCallback(tiers->Lux.OfferingKey));
}

void Vip2TiersWindow::OfferBetterDeal() {
    const Tier& better = BetterDeal();
    const SubscriptionPackageInfo& info = *betterDeal->Find(KeyOf(better));
    AnalyticsSender::SendEvent(events::SubscriptionScreenShown(betterDealName, betterDealName));
    betterDeal->SendShown();
    betterDealText->SetText(
        Localization::Translate("TXT_BETTER_DEAL", {std::to_string(better.Vip2TiersBenefits.ChoicesPerDay),
                                                    std::to_string(tiers->Cheap.Vip2TiersBenefits.ChoicesPerDay)}));
    const std::string price = PriceSentence(info);
    crossSalePriceLabel->SetText(price);
    buy->SetText(Localization::Translate("TXT_YES_FOR", {price}));
    close->SetText(Localization::Translate("TXT_NO_STALLS_FOR", {PriceSentence(InfoOf(tiers->Cheap))}));
    vip2UpsellPanel->SetActive(true);
    vip2UpsellPanel->SetInteractive(false);
    Animate(*vip2UpsellPanel, {Property::Opacity, 0, 1, appearSeconds},
            [this] { vip2UpsellPanel->SetInteractive(true); });
}

// Disables all buttons of the panel after the first tap.
void Vip2TiersWindow::CloseBetterDeal() {
    vip2UpsellPanel->SetInteractive(false);
    Animate(*vip2UpsellPanel, {Property::Opacity, {}, 0, 0.18f, Ease::In},
            [this] { vip2UpsellPanel->SetActive(false); });
}

void Vip2TiersWindow::OnBackKey() {
    if (vip2UpsellPanel->IsActive())
        back->Tap();
    else
        SellingWindow::OnBackKey();
}

// --- Rule ------------------------------------------------------------------------------------------------------------

bool Vip2TiersRule::CanShow() {
    return SubscriptionService::Get().CanOffer(AccessKind::VipPass, keys::EnableVip2Tiers);
}

void Vip2TiersRule::Show(const std::string& place, Action closed) {
    WindowsManager::OpenWindow<Vip2TiersWindow>({.place = place, .screenName = "vip_pass", .productKind = "vip_pass"},
                                                place, std::move(closed));
}

}  // namespace Quenvel
