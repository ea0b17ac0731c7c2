#include "app/connect/connect.h"
#include "engagement/email_subscription_window.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"

namespace Quenvel {

void ConnectEngagement() {
    PopUpKinds& popUps = Game::The<PopUpKinds>();
    popUps.Add<EmailSubShowChecker>();
    popUps.Add<DailyRewardChecker>();
    popUps.Add<MenuSpinChecker>();
}

}  // namespace Quenvel
