#include "economy/memberships/selling_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "economy/rewards/shop_service.h"
#include "ui/windows/loading_overlay.h"

namespace Quenvel {

Task<> SellingWindow::Load() {
    const bool isComplete = co_await LoadPrices();
    if (ShowOffer(isComplete)) co_return;
    co_await NextFrame();  // a window can't close before it is open
    Close();
}

void SellingWindow::Close() {
    if (std::exchange(isClosing, true)) return;
    OnClosing();
    DefaultAnimatedWindow::Close();
}

Task<> SellingWindow::CloseAfterPurchase() {
    co_await NextFrame();  // the callback of a purchase is called after the membership has started
    co_await Until([] { return !ShopService::Get().IsBuying() && !LoadingOverlay::IsShown(); });
    if (!purchaseMade) Close();
}

std::function<void()> SellingWindow::PurchaseCallback(std::string offeringKey) {
    return [window = Ref(this), key = std::move(offeringKey)] {
        if (!key.empty()) AnalyticsSender::SetUserProperty(properties::SubscriptionId2(key));
        if (!window) return;
        window->purchaseMade = true;
        window->OnBought();
    };
}

}  // namespace Quenvel
