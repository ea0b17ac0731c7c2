#include "economy/memberships/subscription_with_choices_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/config/remote_config_provider.h"
#include "economy/memberships/small_shop_with_subs_window.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::size_t offersAmount = 3;

Order OrderOf(const ChoicesSubscriptionDataNode& node) {
    return {.rewards = RewardFactory::CreateCurrencyRewards(node.diamonds, 0),
            .marks = {OrderMark::SubscriptionWithChoicesBought},
            .lasting = {.vip2Tiers = Vip2TiersBenefits{.ChoicesPerDay = node.choices,
                                                       .DiamondsValue = node.diamonds,
                                                       .UnlimitedTickets = true,
                                                       .ContentUnlocked = true,
                                                       .PremiumCustomization = true}}};
}

}  // namespace

void SubscriptionChoiceView::Show(const ChoicesSubscriptionDataNode& node, const SubscriptionPackageInfo& info) {
    newChoicesText->SetText(std::to_string(node.choices));
    oldChoicesText->SetText(std::to_string(node.choicesWere));
    oldChoicesText->SetActive(node.choicesWere > 0);
    choicesTitle->SetText(Localization::Translate(node.choices > 1 ? "TXT_CHOICES" : "TXT_CHOICE"));
    diamonds->SetText(Localization::Translate("TXT_DIAMONDS_ONCE", {AmountText(node.diamonds)}));
    diamonds->SetActive(node.diamonds > 0);
    profit->SetActive(node.percent > 0);
    profitText->SetText(Localization::Translate("TXT_SHOP_MORE", {std::to_string(node.percent)}));
    priceText->SetText(PriceInTwoLines(info));
}

void SubscriptionWithChoicesWindow::OnStarted() {
    viewAllButton->Tapped.Connect(this, &SubscriptionWithChoicesWindow::OpenSmallShop);
    const auto updateViewAll = [this] { viewAllButton->SetActive(SmallShopWithSubsRule::IsOnSale()); };
    updateViewAll();
    SubscriptionService::Get().AccessChanged.Connect(this, [updateViewAll](AccessKind, bool) { updateViewAll(); });
    offers = RemoteConfigProvider::GetOrDefault<ChoicesSubscriptionDataList>(keys::SubscriptionChoicesData)
                 .choicesSubscriptionData;
    if (offers.size() > offersAmount) offers.resize(offersAmount);
    model.emplace(events::PaidOffer{.screenId = "ThreeBoxWithSubsPassion",
                                    .type = "vip_pass_screen",
                                    .place = GetWindowPath(),
                                    .windowName = analyticName});
    for (const ChoicesSubscriptionDataNode& node : offers) {
        const std::string number = std::to_string(node.id);
        model->AddSubscriptionTier(node.offeringKey, OrderOf(node), {.placement = number, .productName = number});
    }
    LoadOffer();
}

bool SubscriptionWithChoicesWindow::ShowOffer(bool isComplete) {
    if (!isComplete || offers.size() < offersAmount) return false;
    for (std::size_t i = 0; i < offers.size(); ++i) {
        SubscriptionChoiceView& item = offerItems.Add();
        item.Show(offers[i], *model->Find(offers[i].offeringKey));
        item.buyButton->Tapped.Connect(
            this, [this, i] { model->PurchaseSubscription(i, PurchaseCallback(offers[i].offeringKey)); });
    }
    model->SendShown();
    for (const ChoicesSubscriptionDataNode& node : offers)
        AnalyticsSender::SendEvent(events::UniversalSpecialOfferShown({.productId = node.offeringKey,
                                                                       .diamonds = node.diamonds,
                                                                       .offerId = std::to_string(node.id),
                                                                       .kind = "ThreeBoxWithSubsPassion",
                                                                       .place = source}));
    return true;
}

void SubscriptionWithChoicesWindow::OpenSmallShop() {
    SmallShopWithSubsRule().Show(source, {});
    SmallShopWithSubsRule::WaterfallState::Get().wasShown = true;
}

bool SubscriptionWithChoicesChecker::CanShow() {
    const UserData& player = UserData::Get();
    return SubscriptionService::Get().CanOffer(AccessKind::VipPass, keys::EnableSubscriptionWithChoices) &&
           !player.offerData.subscriptionWithChoicesBought &&
           (player.premiumData.isMarketing || player.shopData.shopOpensCount > 0);
}

void SubscriptionWithChoicesChecker::Show(const std::string& place, Action closed) {
    WindowsManager::OpenWindow<SubscriptionWithChoicesWindow>(place, std::move(closed));
}

}  // namespace Quenvel
