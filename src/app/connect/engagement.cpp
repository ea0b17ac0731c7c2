#include "analytics/screen_path.h"
#include "app/connect/connect.h"
#include "core/tester_rows.h"
#include "engagement/challenges/challenges_top_bar.h"
#include "engagement/checkin/monthly_checkin_window.h"
#include "engagement/email_subscription_window.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "engine/view/attributes.h"

namespace Quenvel {

void ConnectEngagement() {
    RegisterFlagAttribute<ChallengesTopBar>("leadsOn");
    PopUpRegistry& popUps = PopUpRegistry::Get();
    popUps.Add<EmailSubShowChecker>();
    popUps.Add<DailyRewardChecker>();
    popUps.Add<MenuSpinChecker>();
    TesterRows::Get().Add({"OPEN WINDOW", 35, "OpenMonthlyCheckinWindow",
                           [] { WindowsManager::OpenWindow<MonthlyCheckinWindow>(GetScreenPath()); }});
}

}  // namespace Quenvel
