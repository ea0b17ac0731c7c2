#include "core/time/game_time_service.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/memberships_window.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "economy/memberships/premium_subscription_window.h"
#include "economy/memberships/restore_window.h"
#include "economy/memberships/small_shop_interval_reward.h"
#include "economy/memberships/small_shop_with_subs_window.h"
#include "economy/memberships/subscription_with_choices_window.h"
#include "economy/memberships/trial_subscription_window.h"
#include "tests/ui/windows/every_window.h"

namespace Quenvel {
namespace {

template <class Window>
void OpenRule() {
    Window().Show("test", {});
}

const EveryWindow windows[] = {
    EveryWindow::Of<PremiumSubscriptionWindow>({.NonPayingProductID = "premium_month_trial", .HeartsPerDay = 10}),
    EveryWindow::Of<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"}),
    {"OnboardingPremiumWindow",
     [] {
         WindowsManager::OpenWindow<OnboardingPremiumWindow>(
             {.config = {.ProductID = "premium_welcome", .HeartsPerDay = 10},
              .expirationDate = GameTimeService::Now().PlusSeconds(78'000)});
     }},
    EveryWindow::Of<SocialApprovedOnboardingSubscription>({"premium_month_trial", "premium_3_months"}),
    {"TrialSubscriptionWindow",
     [] {
         WindowsManager::OpenWindow<TrialSubscriptionWindow>({.firstOfferingKey = "premium_month_trial",
                                                              .secondOfferingKey = "premium_month",
                                                              .end = GameTimeService::Now().PlusSeconds(18'720)});
     }},
    EveryWindow::Of<PremiumForCheapUsersWindow>(
        {.TrialSubscriptionId = "premium_month_trial", .PaidSubscriptionId = "premium_3_months", .HeartsPerDay = 10}),
    {"SmallShopWithSubsWindow", OpenRule<SmallShopWithSubsRule>},
    {"SubscriptionWithChoicesWindow", OpenRule<SubscriptionWithChoicesChecker>},
    EveryWindow::Of<SmallShopWithSubsIntervalRewardWindow>(50),
    EveryWindow::Of<RestoreWindow>(AccessKind::PremiumAccess),
    EveryWindow::Of<MembershipsWindow>(),
};

}  // namespace
}  // namespace Quenvel
