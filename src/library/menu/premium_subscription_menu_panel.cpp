#include "library/menu/premium_subscription_menu_panel.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/time/timed_actions_service.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "library/menu/books_menu_window.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {
SubscriptionService& Subscriptions() { return SubscriptionService::Get(); }
}  // namespace

bool PremiumSubscriptionMenuPanel::IsDue() { return !Subscriptions().GetOfferedKey().empty(); }

void PremiumSubscriptionMenuPanel::OnCreated() {
    button->Tapped.Connect(this, &PremiumSubscriptionMenuPanel::OnPressed);
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (dynamic_cast<BooksMenuWindow*>(top) && IsDue()) Refresh();
    });
    ConnectWhileRunning(TimedActionsService::Get().TickEvent, &PremiumSubscriptionMenuPanel::RefreshIfChanged);
}

// An offer can end while the library is open.
void PremiumSubscriptionMenuPanel::RefreshIfChanged() {
    if (Subscriptions().GetOfferedKey() != offeredKey) Refresh();
}

Task<> PremiumSubscriptionMenuPanel::Load() {
    OnboardingPremiumWindowChecker::Start();
    offeredKey = Subscriptions().GetOfferedKey();
    if (offeredKey.empty()) co_return Unavailable.Raise();
    const std::optional<SubscriptionPackageInfo> info = co_await Subscriptions().LoadPackage(offeredKey);
    if (!info) co_return Unavailable.Raise();
    priceLabel->SetText(PriceSentence(*info));
    buttonLabel->SetText(Localization::Translate(info->isFreeTrial ? "BTN_TRY_IT_FREE" : "BTN_BECOME_MEMBER"));
}

void PremiumSubscriptionMenuPanel::OnPressed() {
    AnalyticsSender::SendEvent(
        events::OfferShownDetails("premium_pass", "main_menu_screen", "pressed", WindowsManager::GetTopWindowPath()));
    const std::string& tab = AnalyticsContext::Get().currentPlace;
    Subscriptions().OpenSubscriptionWindow(SubscriptionPlacement::Books, tab + "/PremiumAccessBannerMainScreen", {});
}

}  // namespace Quenvel
