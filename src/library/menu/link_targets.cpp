#include "library/menu/link_targets.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "economy/memberships/subscription_checker.h"
#include "economy/memberships/subscription_service.h"
#include "economy/shop/shop_defaults.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "library/menu/tab_bar_controller.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Next = std::function<void()>;

const std::string& CurrentPlace() { return AnalyticsContext::Get().currentPlace; }

void OpenMembershipOffer(Next next) {
    SubscriptionOffered::Get().inThisRun = true;  // so that it doesn't pop up again
    const std::string place = WindowsManager::GetTopWindowPath();
    if (SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::Other, CurrentPlace(),
                                                          std::move(next)))
        AnalyticsSender::SendEvent(events::OfferShownDetails("subscription", "menu", "link", place));
}

void OpenWheel(Next next) {
    UserData::Get().commonData.spinShown.Set(true);  // so that it doesn't pop up again today
    WindowsManager::OpenWindow<DailySpinWheelWindow>("link", CurrentPlace(), std::move(next));
}

const struct {
    std::string_view name;
    void (*open)(Next next);
} targets[] = {
    {"shop", [](Next next) { ShopDefaults::OpenShop(CurrentPlace(), next); }},
    {"subscription", OpenMembershipOffer},
    {"challenges", [](Next next) { TabBarController::Open(MenuTab::Challenges, std::move(next)); }},
    {"daily_spin", OpenWheel},
    {"profile", [](Next next) { TabBarController::Open(MenuTab::Profile, std::move(next)); }},
};

}  // namespace

void OpenLinkTarget(std::string_view target, Next next) {
    for (const auto& [name, open] : targets)
        if (name == target) return open(std::move(next));
    next();
}

}  // namespace Quenvel
