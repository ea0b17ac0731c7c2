#include "app/connect/connect.h"
#include "economy/ads/advertisement_window.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/balance_text.h"
#include "economy/shop/editor_purchaser_window.h"
#include "economy/shop/shop_defaults.h"
#include "engine/view/attributes.h"
#include "ui/settings/settings_window.h"
#include "ui/widgets/top_panel.h"

namespace Quenvel {

void ConnectEconomy() {
    LocalPlatform::Get().ask = EditorPurchaserWindow::Ask;
    LocalPlatform::Get().ads.play = AdvertisementWindow::Play;
    RegisterAttribute<BalanceText>("balance");
    Game::The<TopPanel::Shop>().open = [](const std::string& place) { ShopDefaults::OpenShop(place); };
    Game::The<SettingsPages>().restorePurchases = [] {
        const SubscriptionService* const memberships = GameServices::Get<SubscriptionService>();
        return memberships && memberships->RestorePurchases();
    };
}

}  // namespace Quenvel
