#include "economy/memberships/trial_subscription_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "core/time/game_time_service.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void TrialSubscriptionWindow::HandleParameters() {
    if (parameters.end <= GameTimeService::Now()) {
        closeWithoutAnimation = true;
        return Close();
    }
    timer->StartCountdownTo(parameters.end, [this] { Run(CloseAfterPurchase()); });
    Offer({.type = "premium_access_screen"},
          {{parameters.firstOfferingKey, PremiumAccessOrder()}, {parameters.secondOfferingKey, PremiumAccessOrder()}});
}

void TrialSubscriptionWindow::OnChosen(const SubscriptionPackageInfo&) {
    AnalyticsSender::SendEvent(events::SubscriptionScreenShown(parameters.screenType, parameters.screenName));
    PremiumData& premium = UserData::Get().premiumData;
    premium.SetTrialSubscriptionFirstShownDate(GameTimeService::Now(), false);
    premium.SetTrialSubscriptionLastShownDate(GameTimeService::Now());
}

void TrialSubscriptionWindow::OnClosing() { UserData::Get().premiumData.premiumSubscriptionShownTimes.Add(1); }

}  // namespace Quenvel
