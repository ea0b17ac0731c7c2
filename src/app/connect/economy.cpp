#include "analytics/screen_path.h"
#include "app/connect/connect.h"
#include "core/game_config.h"
#include "core/game_core.h"
#include "core/tester_rows.h"
#include "core/utils/useful_coroutines.h"
#include "economy/ads/ads_all_in_window.h"
#include "economy/ads/advertisement_window.h"
#include "economy/ads/survey_wall_window.h"
#include "economy/memberships/memberships_window.h"
#include "economy/memberships/small_shop_interval_reward.h"
#include "economy/memberships/subscription_checker.h"
#include "economy/memberships/subscription_management.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/four_boxes_window.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/offers/top_up_liveops_window.h"
#include "economy/rewards/balance_text.h"
#include "economy/rewards/web_reader_reward.h"
#include "economy/shop/editor_purchaser_window.h"
#include "economy/shop/error_purchase_window.h"
#include "economy/shop/shop_defaults.h"
#include "economy/shop/shop_notification.h"
#include "engine/view/attributes.h"
#include "ui/links.h"
#include "ui/settings/settings_window.h"
#include "ui/widgets/top_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// What the memberships' service has on sale.
struct OfferingsConfig {
    static constexpr std::string_view file = "offerings.json";
    std::vector<MembershipPackage> offerings;
};
BOOST_DESCRIBE_STRUCT(OfferingsConfig, (), (offerings))

}  // namespace

void ConnectEconomy() {
    LocalPlatform::Get().ask = EditorPurchaserWindow::Ask;
    LocalPlatform::Get().ads.play = AdvertisementWindow::Play;
    LocalPlatform::Get().surveyWall.ask = SurveyWallWindow::Ask;
    Memberships::Get().onSale = Config<OfferingsConfig>().offerings;
    RegisterAttribute<SubscriptionManagementButton>("managesMembership");
    Game::The<Links>().pages["memberships"] = [](std::function<void()> onClosed) {
        WindowsManager::OpenWindow<MembershipsWindow>(GetScreenPath(), std::move(onClosed));
    };
    RegisterAttribute<BalanceText>("balance");
    RegisterSwitch<ShopNotification>("dailyDiamondsMark");
    PopUpKinds& popUps = Game::The<PopUpKinds>();
    popUps.Add<FourBoxesChecker>();
    popUps.Add<SubscriptionChecker>();
    popUps.Add<SmallShopWithSubsIntervalRewardChecker>();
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
    rows.Add({"OPEN WINDOW", 17, "OpenPerUnitOfferWindow",
              [] { WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "An answer", .price = 15}, "test"); }});
    rows.Add({"OPEN WINDOW", 31, "OpenAdsAllInWindow", [] { WindowsManager::OpenWindow<AdsAllInWindow>("cheats"); }});
    rows.Add({"OPEN WINDOW", 36, "OpenTopupLiveopsWindow",
              [] { WindowsManager::OpenWindow<TopUpLiveopsWindow>("cheats"); }});
    rows.Add({"OPEN WINDOW", 6, "OpenOnboardingSubscriptionWindow", [] {
                  GameServices::Get<SubscriptionService>()->OpenSubscriptionWindow(SubscriptionPlacement::Other,
                                                                                   "cheats", {});
              }});
    Game::The<PopUpKinds>().Add<WebIntegrationFeatureRewardChecker>();
    Game::The<SettingsPages>().restorePurchases = [](std::function<void()> restored) {
        GameServices::Get<SubscriptionService>()->GetActiveAccessKinds(
            [restored = std::move(restored)](const std::vector<AccessKind>& active) {
                if (!active.empty()) restored();
            });
    };
}

}  // namespace Quenvel
