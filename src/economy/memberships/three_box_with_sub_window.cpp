#include "economy/memberships/three_box_with_sub_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/motion/tween.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void SpecialOfferWithVipItem::Show(const ThreeBoxWithSubDataNode& node, const SubscriptionPackageInfo& info) {
    gemsText->SetText(AmountText(node.diamonds));
    gemsWereText->SetText(AmountText(node.diamondsWere));
    gemsWereText->SetActive(node.diamondsWere > 0);
    gemsPercentText->SetText(Localization::Translate("TXT_SHOP_MORE", {std::to_string(node.percent)}));
    percentMore->SetActive(node.percent > 0);
    priceText->SetText(PriceInTwoLines(info));
}

ThreeBoxWithSubWindow::ThreeBoxWithSubWindow()
    : ThreeBoxWithSubWindow(Kind{.data = keys::ThreeBoxWithSubData,
                                 .name = "ThreeBoxWithSub",
                                 .screenId = "SpecialOfferAllWithVip",
                                 .type = "vip_pass_screen",
                                 .shownType = "special_offer_screen",
                                 .mark = OrderMark::TreePacksSubscriptionBought}) {}

ThreeBoxUltimateSubWindow::ThreeBoxUltimateSubWindow()
    : ThreeBoxWithSubWindow(Kind{.data = keys::ThreeBoxUltimateSubData,
                                 .name = "ThreeBoxUltimateSub",
                                 .screenId = "ThreeBoxUltimateSub",
                                 .type = "ultimate_pass_screen",
                                 .mark = OrderMark::TreePacksUltimateSubscriptionBought}) {}

ThreeBoxWithSubWindow::ThreeBoxWithSubWindow(Kind windowKind)
    : SellingWindow(windowKind.name), kind(std::move(windowKind)) {}

void ThreeBoxWithSubWindow::OnStarted() {
    offers = RemoteConfigProvider::GetOrDefault<ThreeBoxWithSubDataList>(kind.data).threeBoxWithSubData;
    if (offers.size() > offerItems.size()) offers.resize(offerItems.size());
    model.emplace(events::PaidOffer{.screenId = kind.screenId,
                                    .type = kind.type,
                                    .place = GetWindowPath(),
                                    .shownType = kind.shownType,
                                    .windowName = analyticName});
    for (const ThreeBoxWithSubDataNode& node : offers) {
        const std::string number = std::to_string(node.id);
        model->AddSubscriptionTier(
            node.offeringKey, {.rewards = RewardFactory::CreateCurrencyRewards(node.diamonds, 0), .marks = {kind.mark}},
            {.placement = number, .productName = number});
    }
    for (auto& item : offerItems) item->Root().SetVisible(false);
    LoadOffer();
}

bool ThreeBoxWithSubWindow::ShowOffer(bool isComplete) {
    if (!isComplete || offers.empty()) return false;
    Sequence fading(this);
    for (std::size_t i = 0; i < offerItems.size(); ++i) {
        SpecialOfferWithVipItem& item = *offerItems[i];
        item.Root().SetActive(i < offers.size());
        if (i >= offers.size()) continue;
        item.Show(offers[i], *model->Find(offers[i].offeringKey));
        item.buyButton->Tapped.Connect(
            this, [this, i] { model->PurchaseSubscription(i, PurchaseCallback(offers[i].offeringKey)); });
        item.Root().SetVisible(true);
        item.Root().SetOpacity(0);
        fading.Append(item.Root(), {Property::Opacity, 0, 1, 0.5f});
    }
    fading.Play();
    model->SendShown();
    for (const ThreeBoxWithSubDataNode& node : offers)
        AnalyticsSender::SendEvent(events::UniversalSpecialOfferShown({.productId = node.offeringKey,
                                                                       .diamonds = node.diamonds,
                                                                       .offerId = std::to_string(node.id),
                                                                       .image = "12",
                                                                       .kind = kind.screenId,
                                                                       .place = source}));
    return true;
}

// --- Rules -----------------------------------------------------------------------------------------------------------

namespace {

// Only players who have opened the shop before see these offers.
bool CanShowBoxes(RemoteKey isOn, AccessKind kind, bool wasBought) {
    const UserData& player = UserData::Get();
    return SubscriptionService::Get().CanOffer(kind, isOn) && !wasBought &&
           (player.premiumData.isMarketing || player.shopData.shopOpensCount > 0);
}

}  // namespace

bool ThreeBoxWithSubChecker::CanShow() {
    return CanShowBoxes(keys::EnableThreeBoxWithSub, AccessKind::VipPass,
                        UserData::Get().offerData.treePacksSubscriptionBought);
}
void ThreeBoxWithSubChecker::Show(const std::string& place, Action closed) {
    WindowsManager::OpenWindow<ThreeBoxWithSubWindow>(place, std::move(closed));
}

bool ThreeBoxUltimateSubChecker::CanShow() {
    return CanShowBoxes(keys::EnableThreeBoxUltimateSub, AccessKind::UltimatePass,
                        UserData::Get().offerData.treePacksUltimateSubscriptionBought);
}
void ThreeBoxUltimateSubChecker::Show(const std::string& place, Action closed) {
    WindowsManager::OpenWindow<ThreeBoxUltimateSubWindow>(place, std::move(closed));
}

}  // namespace Quenvel
