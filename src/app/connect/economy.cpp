#include "analytics/screen_path.h"
#include "app/connect/connect.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "core/tester_rows.h"
#include "core/utils/useful_coroutines.h"
#include "economy/ads/ads_all_in_window.h"
#include "economy/ads/advertisement_window.h"
#include "economy/ads/survey_wall_window.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/expensive_vip_sub_window.h"
#include "economy/memberships/memberships_window.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "economy/memberships/premium_sub_carousel.h"
#include "economy/memberships/premium_subscription_window.h"
#include "economy/memberships/small_shop_interval_reward.h"
#include "economy/memberships/subscription_checker.h"
#include "economy/memberships/subscription_management_button.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/four_boxes_window.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/offers/subscription_upsell_windows.h"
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

// The products in the device's store, with their prices in dollars.
struct StoreConfig {
    static constexpr std::string_view file = "store.json";
    std::vector<StoreProduct> products;
};
BOOST_DESCRIBE_STRUCT(StoreConfig, (), (products))

// The packages that the membership service sells.
struct OfferingsConfig {
    static constexpr std::string_view file = "offerings.json";
    std::vector<MembershipPackage> offerings;
};
BOOST_DESCRIBE_STRUCT(OfferingsConfig, (), (offerings))

template <class T>
void OpenOffer(std::string source) {
    WindowsManager::OpenWindow<T>({.place = "test", .screenName = "test", .productKind = "test"}, std::move(source));
}
template <class T>
void OpenConfigured(RemoteKey key, std::string source) {
    WindowsManager::OpenWindow<T>(RemoteConfigProvider::GetOrDefault<typename T::ParametersType>(key),
                                  std::move(source));
}

// Buttons that open the windows of the economy, whether they are due or not.
void AddTesterRows() {
    const auto add = [](int order, const char* name, std::function<void()> open) {
        TesterRows::Get().Add({"OPEN WINDOW", order, name, std::move(open)});
    };
    add(2, "OpenErrorPurchaseWindow", [] { WindowsManager::OpenWindow<ErrorPurchaseWindow>({}, "cheats"); });
    add(6, "OpenOnboardingSubscriptionWindow",
        [] { SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::Other, "cheats", {}); });
    add(17, "OpenPerUnitOfferWindow",
        [] { WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "An answer", .price = 15}, "test"); });
    add(23, "OpenExpensiveVipSubWindow", [] { OpenOffer<ExpensiveVipSubWindow>("test"); });
    add(25, "OpenPremiumSubForCheapUserWindow",
        [] { OpenConfigured<PremiumForCheapUsersWindow>(keys::PremiumForCheapUsersData, "cheats"); });
    add(29, "OpenClearPremiumAccessWindow", [] {
        WindowsManager::OpenWindow<ClearPremiumAccessWindow>(
            {.place = "Cheat",
             .screenName = "ClearPremiumAccessWindow",
             .productKind = "premium_subscription",
             .offeringKey = PremiumSubCarouselDataHub::ClearSubOfferingKey()},
            "Cheat");
    });
    add(31, "OpenAdsAllInWindow", [] { WindowsManager::OpenWindow<AdsAllInWindow>(GetScreenPath()); });
    add(33, "OpenPremiumSubscriptionWindow",
        [] { OpenConfigured<PremiumSubscriptionWindow>(keys::PremiumSubscriptionData, "test"); });
    add(33, "OpenVip2TiersWindow", [] { OpenOffer<Vip2TiersWindow>(GetScreenPath()); });
    add(36, "OpenUpsellPremiumSubscription",
        [] { WindowsManager::OpenWindow<UpsellPremiumSubscription>(GetScreenPath()); });
    add(36, "OpenTopupLiveopsWindow", [] { WindowsManager::OpenWindow<TopUpLiveopsWindow>(GetScreenPath()); });
    add(38, "OpenSocialApprovedOnboardingSubscription", [] {
        OpenConfigured<SocialApprovedOnboardingSubscription>(keys::SocialApprovedOnboardingSubscriptionData, "Cheats");
    });
}

}  // namespace

void ConnectEconomy() {
    LocalPlatform::Get().ask = EditorPurchaserWindow::Ask;
    LocalPlatform::Get().ads.play = AdvertisementWindow::Play;
    LocalPlatform::Get().surveyWall.ask = SurveyWallWindow::Ask;
    StoreClient::Get().known = Config<StoreConfig>().products;
    Memberships::Get().onSale = Config<OfferingsConfig>().offerings;
    RemoteValues::Get().planned[std::string(keys::FourBoxesData.name)] = FourBoxes::ConfigForCurrentSeason;
    RegisterAttribute<SubscriptionManagementButton>("managesMembership");
    Links::Get().pages["memberships"] = [](std::function<void()> onClosed) {
        WindowsManager::OpenWindow<MembershipsWindow>(GetScreenPath(), std::move(onClosed));
    };
    RegisterAttribute<BalanceText>("balance");
    RegisterFlagAttribute<ShopNotification>("dailyDiamondsMark");
    PopUpRegistry& popUps = PopUpRegistry::Get();
    popUps.Add<FourBoxesChecker>();
    popUps.Add<SubscriptionChecker>();
    popUps.Add<SmallShopWithSubsIntervalRewardChecker>();
    popUps.Add<Vip2TiersLuxBenefitsForCheapChecker>();
    popUps.Add<Vip2TiersDailyRewardChecker>();
    popUps.Add<ExpensiveVipDailyRewardChecker>();
    popUps.Add<WebIntegrationFeatureRewardChecker>();
    // The window opens on the next frame, once the current choice has been applied completely.
    EventsManager::Get().Subscribe<LuxuryChoicesRevealedEvent>(nullptr, [](const LuxuryChoicesRevealedEvent&) {
        Spawn(UsefulCoroutines::DoOnNextFrame(
            [] { WindowsManager::OpenWindow<AdditionalVipBenefitsWindow>(GetScreenPath()); }));
    });
    RegisterFlagAttribute<FourBoxesBanner>("fourBoxes");
    RegisterAttribute<AdsAllInBanner>("adsAllIn");
    TopPanel::Shop::Get().open = [](const std::string& place) { ShopDefaults::OpenShop(place); };
    AddTesterRows();
    SettingsPages::Get().restorePurchases = [](std::function<void()> restored) {
        SubscriptionService::Get().GetActiveAccessKinds(
            [restored = std::move(restored)](const std::vector<AccessKind>& active) {
                if (!active.empty()) restored();
            });
    };
}

}  // namespace Quenvel
