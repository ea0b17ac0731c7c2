#include "analytics/screen_path.h"
#include "app/connect/connect.h"
#include "core/game_core.h"
#include "core/tester_rows.h"
#include "core/utils/useful_coroutines.h"
#include "economy/ads/ads_all_in_window.h"
#include "economy/ads/advertisement_window.h"
#include "economy/ads/survey_wall_window.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/four_boxes_window.h"
#include "economy/rewards/balance_text.h"
#include "economy/shop/editor_purchaser_window.h"
#include "economy/shop/error_purchase_window.h"
#include "economy/shop/shop_defaults.h"
#include "engine/view/attributes.h"
#include "ui/settings/settings_window.h"
#include "ui/widgets/top_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void ConnectEconomy() {
    LocalPlatform::Get().ask = EditorPurchaserWindow::Ask;
    LocalPlatform::Get().ads.play = AdvertisementWindow::Play;
    LocalPlatform::Get().surveyWall.ask = SurveyWallWindow::Ask;
    Game::The<PopUpKinds>().Add<FourBoxesChecker>();
    RegisterAttribute<BalanceText>("balance");
    PopUpKinds& popUps = Game::The<PopUpKinds>();
    popUps.Add<Vip2TiersLuxBenefitsForCheapChecker>();
    popUps.Add<Vip2TiersDailyRewardChecker>();
    popUps.Add<ExpensiveVipDailyRewardChecker>();
    // An answer or a look is taken completely before.
    GameCore::Events().Subscribe<LuxuryChoicesRevealedEvent>(nullptr, [](const LuxuryChoicesRevealedEvent&) {
        Game::The<Tasks>().Run(UsefulCoroutines::DoOnNextFrame(
            [] { WindowsManager::OpenWindow<AdditionalVipBenefitsWindow>(GetScreenPath()); }));
    });
    RegisterSwitch<FourBoxesBanner>("fourBoxes");
    RegisterAttribute<AdsAllInBanner>("adsAllIn");
    Game::The<TopPanel::Shop>().open = [](const std::string& place) { ShopDefaults::OpenShop(place); };
    TesterRows& rows = Game::The<TesterRows>();
    rows.Add({"OPEN WINDOW", 2, "OpenErrorPurchaseWindow",
              [] { WindowsManager::OpenWindow<ErrorPurchaseWindow>({}, "cheats"); }});
    rows.Add({"OPEN WINDOW", 6, "OpenOnboardingSubscriptionWindow", [] {
                  GameServices::Get<SubscriptionService>()->OpenSubscriptionWindow(SubscriptionPlacement::Other,
                                                                                   "cheats", {});
              }});
    Game::The<SettingsPages>().restorePurchases = [] {
        const SubscriptionService* const memberships = GameServices::Get<SubscriptionService>();
        return memberships && memberships->RestorePurchases();
    };
}

}  // namespace Quenvel
