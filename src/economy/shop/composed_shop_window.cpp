#include "economy/shop/composed_shop_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "analytics/events/shop.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "economy/memberships/cross_sale_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_blocks.h"
#include "userdata/events.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void ComposedShopWindow::OnCreated() {
    retryButton->Tapped.Connect(this, [this] { Run(Connect()); });
    adAllInButton->Tapped.Connect(this, &ComposedShopWindow::ScrollToFreeDiamonds);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Compose(); });
    // Published after each payment, also after one that arrives late. Some amounts depend on the segment.
    EventsManager::Get().Subscribe<PaySegmentChangedEvent>(this, [this](const PaySegmentChangedEvent&) { Compose(); });
    // Another device may have bought something that is only sold once.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) { Compose(); });
}

void ComposedShopWindow::HandleParameters() {
    report.emplace(events::PaidOffer{.screenId = analyticName, .type = analyticName, .place = GetWindowPath()});
    Run(Open());
}

Task<> ComposedShopWindow::Open() {
    co_await Connect();
    SendShownAnalytics();
}

// Tries again if the store wasn't available when the game started.
Task<> ComposedShopWindow::Connect() {
    storeMissing->SetActive(false);
    const bool isConnected = co_await ShopService::Get().ConnectStore();
    storeMissing->SetActive(!isConnected);
    Compose();
}

void ComposedShopWindow::Compose() {
    const auto shop = RemoteConfigProvider::GetOrDefault<ShopWindowConfig>(keys::ComposedShopWindowData);
    products.clear();
    for (const ShopBlockKind kind : shop.Orders()) {
        const auto block = std::ranges::find(ShopBlocks(), kind, &ShopBlock::kind);
        if (block == ShopBlocks().end()) continue;
        Node& section = *allContentRT->FindNode(block->elementName);
        section.MoveTo(*allContentRT);
        for (GameProduct& product : block->show(*this, section, shop)) products.push_back(std::move(product));
    }
    subscriptionManagement->MoveTo(*allContentRT);
    adAllInButton->SetActive(freediamondsSection->IsActive());
}

// Analytics count the placements of shown products from 0, and those of bought products from 1.
void ComposedShopWindow::SendShownAnalytics() {
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, GetWindowPath()));
    AnalyticsSender::SendEvent(events::ShopOpen(GetWindowPath(), parameters));
    for (std::size_t i = 0; i < products.size(); ++i) {
        AnalyticsProduct shown = products[i].ForReports();
        const bool isBanner = shown.productName.find("pack_") != std::string::npos;
        shown.placement = isBanner ? fmt::format("banner_{}", i + 1) : std::to_string(i);
        report->Add(std::move(shown));
    }
    report->SendShown();
}

// --- Buying ----------------------------------------------------------------------------------------------------------

// Adds the position in the shop, for analytics. The shop may be rebuilt before the purchase continues.
GameProduct ComposedShopWindow::WithPlacement(GameProduct product) const {
    const auto index = std::ranges::find(products, product.guid, &GameProduct::guid) - products.begin();
    product.placement = std::to_string(index + 1);
    return product;
}

void ComposedShopWindow::Buy(const GameProduct& product) { Purchase(WithPlacement(product), {}, {}); }

void ComposedShopWindow::BuyPack(const GameProduct& pack, const AnalyticsEvent& pressed, std::function<void()> bought) {
    const auto continuePurchase = [window = Ref(this), pack = WithPlacement(pack), pressed,
                                   bought = std::move(bought)](const CrossSaleContinuationData& next) {
        if (!window || !next.ContinueInAppPurchase) return;
        AnalyticsSender::SendEvent(pressed);
        window->Purchase(pack, bought, next);
    };
    const int diamonds = pack.AmountOf(RewardType::Diamond);
    if (diamonds == 0) return continuePurchase({});  // only packs of diamonds can be replaced by the VIP pass
    CrossSaleService::ShowCrossSale(pack.storeId, diamonds, continuePurchase, true);
}

void ComposedShopWindow::Purchase(const GameProduct& product, std::function<void()> bought,
                                  const CrossSaleContinuationData& offered) {
    const auto onPurchased = [window = Ref(this), bought = std::move(bought)](bool isPaid, const GameProduct&) {
        if (!isPaid) return;
        if (bought) bought();
        if (!window) return;
        window->purchaseMade = true;
        window->Compose();
    };
    PurchaseRequestData request{.product = product,
                                .analyticsData = {"purchase", GetWindowPath(), analyticName},
                                .trialAnalyticsData = report->AnalyticsForPurchase(product.ForReports()),
                                .upsell = UpsellPlace::Shop};
    offered.ChangeRequest(request);
    ShopService::Get().Purchase(std::move(request), onPurchased);
}

void ComposedShopWindow::Close() {
    if (std::exchange(isClosing, true)) return;
    UserData::Get().shopData.RegisterShopOpen();
    AnalyticsSender::SendEvent(events::WindowClose(analyticName));
    DefaultAnimatedWindow::Close();
}

// --- Free diamonds ---------------------------------------------------------------------------------------------------

void ComposedShopWindow::ScrollToFreeDiamonds() {
    scrollRect->GoTo(*freediamondsSection);
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, GetWindowPath() + "/FreeDiamonds"));
}

}  // namespace Quenvel
