#include "economy/memberships/small_shop_with_subs_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "analytics/events/sections.h"
#include "analytics/events/shop.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/subscription_with_choices_window.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

constexpr const char* packSlot = "InApp";
constexpr const char* membershipSlots[] = {"MainVIP", "SweetOffer", "LeftSmallBox", "MidSmallBox", "RightSmallBox"};

SubscriptionService& Subscriptions() { return SubscriptionService::Get(); }

// Contains the initial rewards, the recurring ones and the lasting benefits.
Order OrderOf(const SmallShopWithSubsDataNode& node, bool isVip) {
    Order order{.rewards = RewardFactory::CreateCurrencyRewards(node.DiamondsCountInitial, node.TicketsCountInitial),
                .lasting = {.intervalDiamonds = node.DiamondsCountPerInterval,
                            .intervalDays = node.IntervalInDays,
                            .isExpensiveVip = isVip}};
    if (!isVip) order.lasting.diamondsPerDay = PremiumBenefits::OfferedDiamondsPerDay();
    return order;
}

bool IsVip(const std::string& slot, const SmallShopWithSubsDataNode& node) {
    if (node.Type != SmallShopSubType::None) return node.Type == SmallShopSubType::VipPass;
    return slot == "MainVIP" || slot == "RightSmallBox";
}

}  // namespace

// --- One offer -------------------------------------------------------------------------------------------------------

void SmallShopWithSubsOffer::ShowAmounts(const SmallShopWithSubsDataNode& node) {
    for (const auto& [label, amount] : {std::pair{&diamondsAmountLabel, node.DiamondsCountInitial},
                                        {&ticketsAmountLabel, node.TicketsCountInitial}}) {
        (*label)->SetText(AmountText(amount));
        if (label->Exists()) (*label)->ParentNode()->SetActive(amount > 0);
    }
}

void SmallShopWithSubsOffer::Show(const SmallShopWithSubsDataNode& node, const SubscriptionPackageInfo& info,
                                  bool isSmall) {
    ShowAmounts(node);
    const bool isRecurring = node.DiamondsCountPerInterval > 0 && node.IntervalInDays > 0;
    interval->SetActive(isRecurring);
    interval->SetText(Localization::Translate(
        "TXT_AND_AGAIN", {AmountText(node.DiamondsCountPerInterval), std::to_string(node.IntervalInDays)}));
    more->SetActive(node.PercentMore > 0);
    moreLabel->SetText(Localization::Translate("TXT_SHOP_MORE", {std::to_string(node.PercentMore)}));
    popular->SetActive(node.Popular);
    const ShopService& store = ShopService::Get();
    const std::string& old = node.OldPriceOfferingKey;
    const bool isLower = !old.empty() && info.package.price < store.GetPriceValue(old);
    oldPriceLabel->SetActive(isLower);
    if (isLower) oldPriceLabel->SetText(store.GetPriceText(old));
    priceLabel->SetText(isSmall ? PriceInTwoLines(info) : PriceSentence(info));
}

void SmallShopWithSubsOffer::ShowPack(const SmallShopWithSubsDataNode& node) {
    ShowAmounts(node);
    priceLabel->SetText(ShopService::Get().GetPriceText(node.OfferingKey));
}

// --- The window ------------------------------------------------------------------------------------------------------

void SmallShopWithSubsWindow::OnCreated() { restore->Tapped.Connect(this, &SmallShopWithSubsWindow::Restore); }

void SmallShopWithSubsWindow::HandleParameters() {
    model.emplace(events::PaidOffer{.screenId = analyticName, .type = "Shop", .place = GetWindowPath()});
    for (const char* const slot : membershipSlots) {
        const SmallShopWithSubsDataNode& node = parameters[slot];
        model->AddSubscriptionTier(node.OfferingKey, OrderOf(node, IsVip(slot, node)),
                                   {.productName = "premium_unlimited_reader"});
    }
    const SmallShopWithSubsDataNode& packNode = parameters[packSlot];
    const int diamonds = packNode.DiamondsCountInitial, tickets = packNode.TicketsCountInitial;
    pack = {packNode.OfferingKey, fmt::format("hot_offer_{}d{}t", diamonds, tickets),
            RewardFactory::CreateCurrencyRewards(diamonds, tickets)};
    model->AddInAppProduct(pack);
    LoadOffer();
}

bool SmallShopWithSubsWindow::ShowOffer(bool isComplete) {
    const bool isMember = std::ranges::any_of(membershipSlots, [this](const char* slot) {
        return Subscriptions().HasAccess(IsVip(slot, parameters[slot]) ? AccessKind::VipPass
                                                                       : AccessKind::PremiumAccess);
    });
    const bool hasPack = !pack.rewards.empty() && !ShopService::Get().GetPriceText(pack.storeId).empty();
    if (!isComplete || !hasPack || isMember) return false;
    Element<SmallShopWithSubsOffer>* const offers[] = {&main, &lovelyPack, &leftSmallBox, &midSmallBox, &rightSmallBox};
    for (std::size_t tier = 0; tier < std::size(offers); ++tier) Sell(tier, **offers[tier]);
    inAppOffer->ShowPack(parameters[packSlot]);
    inAppOffer->buyButton->Tapped.Connect(this, [this] { model->BuyInApp(pack, PurchaseCallback(), analyticName); });
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, GetWindowPath()));
    AnalyticsSender::SendEvent(events::ShopOpen(GetWindowPath(), AnalyticsContext::Get().currentPlace));
    model->SendShown();
    return true;
}

void SmallShopWithSubsWindow::Sell(std::size_t tier, SmallShopWithSubsOffer& offer) {
    const std::string slot = membershipSlots[tier];
    const SmallShopWithSubsDataNode& node = parameters[slot];
    offer.Show(node, *model->Find(node.OfferingKey), slot.ends_with("SmallBox"));
    offer.buyButton->Tapped.Connect(
        this, [this, tier, key = node.OfferingKey] { model->PurchaseSubscription(tier, PurchaseCallback(key)); });
}

void SmallShopWithSubsWindow::OnBought() {
    if (auto* const below = WindowsManager::GetOpenWindow<SubscriptionWithChoicesWindow>()) below->Close();
    Close();
}

void SmallShopWithSubsWindow::Restore() {
    Subscriptions().GetActiveAccessKinds([window = Ref(this)](const std::vector<AccessKind>& active) {
        if (window && !active.empty()) window->Close();
    });
}

void SmallShopWithSubsWindow::OnClosing() { AnalyticsSender::SendEvent(events::WindowClose(analyticName)); }

// --- Rule ------------------------------------------------------------------------------------------------------------

bool SmallShopWithSubsRule::IsOnSale() {
    if (ConnectivityService::IsSubscriptionRestrictedCountry() ||
        !RemoteConfigProvider::IsEnabled(keys::EnableSmallShopWithSubs))
        return false;
    const auto data = RemoteConfigProvider::Get<SmallShopWithSubsData>(keys::SmallShopWithSubsData);
    return data && std::ranges::none_of(*data, [](const auto& entry) {
               const SmallShopSubType type = entry.second.Type;
               const bool isVip = type == SmallShopSubType::VipPass;
               return type != SmallShopSubType::None &&
                      Subscriptions().HasAccess(isVip ? AccessKind::VipPass : AccessKind::PremiumAccess);
           });
}

void SmallShopWithSubsRule::Show(const std::string&, Action closed) {
    WindowsManager::OpenWindow<SmallShopWithSubsWindow>(
        RemoteConfigProvider::GetOrDefault<SmallShopWithSubsData>(keys::SmallShopWithSubsData), GetScreenPath(),
        std::move(closed));
}

}  // namespace Quenvel
