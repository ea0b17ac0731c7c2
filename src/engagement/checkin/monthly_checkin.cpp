#include "engagement/checkin/monthly_checkin.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_service.h"
#include "ui/localization/localization.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel::MonthlyCheckin {

namespace {

CommonData& Days() { return UserData::Get().commonData; }

// Identifies a reward that is given once in this month.
std::string RewardKey(const char* what, int day) {
    return fmt::format("{} {} {}", what, GameTimeService::Now().Format("MM"), day);
}

void Give(const Reward& reward, std::string reason, std::string key) {
    RewardService::Get().GrantRewards({reward},
                                      {.analytics = {"monthly_checkin", GetScreenPath(), std::move(reason)},
                                       .once = std::move(key),
                                       .source = RewardSource::RewardedAd,  // the same offer may follow as after an ad
                                       .showWindow = true,
                                       .checkOnOffer = true});
}

// Marks the day and gives its reward in the same frame, with the rewards of the goals that it reaches.
void Collect(int day, const char* reason, bool isPaid = false) {
    Days().RefreshMonthlyCheckin();
    Days().CollectMonthlyCheckinDay(day);
    Give(Data().rewards.at(static_cast<std::size_t>(day - 1)), reason, isPaid ? "" : RewardKey("checkin", day));
    GiveGoalRewards();
}

bool HasReward(int day) { return day >= 1 && day <= static_cast<int>(Data().rewards.size()); }

}  // namespace

bool IsOn() { return RemoteConfigProvider::IsEnabled(keys::EnableMonthlyCheckin) && !Data().rewards.empty(); }

MonthlyCheckinDataContainer Data() {
    return RemoteConfigProvider::GetOrDefault<MonthlyCheckinDataContainer>(keys::MonthlyCheckinData);
}

int Today() { return static_cast<int>(unsigned(GameTimeService::Now().Date().day())); }

int DaysInMonth() {
    const std::chrono::year_month_day today = GameTimeService::Now().Date();
    return static_cast<int>(unsigned((today.year() / today.month() / std::chrono::last).day()));
}

std::string MonthName() {
    return Localization::Translate(fmt::format("TXT_MONTH_{}", unsigned(GameTimeService::Now().Date().month())));
}

MonthlyCheckinDayState StateOf(int day) { return Days().StateOfCheckinDay(day); }

bool CanClaimToday() { return HasReward(Today()) && StateOf(Today()) == MonthlyCheckinDayState::Active; }

bool CanRecoverYesterday() {
    return !CanClaimToday() && HasReward(Today() - 1) && StateOf(Today() - 1) == MonthlyCheckinDayState::Missed;
}

void GiveGoalRewards() {
    for (const auto& [days, reward] : Data().thresholds)
        if (Days().ClaimMonthlyCheckinGoal(days))
            Give(reward, fmt::format("monthly_checkin_streak_d{}", days), RewardKey("checkin goal", days));
}

void ClaimToday() {
    if (CanClaimToday()) Collect(Today(), "monthly_checkin_regular");
}

void RecoverForDiamonds() {
    if (CanRecoverYesterday() &&
        UserData::Get().currencyData.TrySpendDiamonds(
            Data().missedDayPrice,
            {.source = GetScreenPath(), .itemName = "recovery", .itemDetail = "recovery", .kind = "monthly_checkin"}))
        Collect(Today() - 1, "monthly_checkin_currency_recovery", true);
}

void RecoverForFree() {
    if (CanRecoverYesterday() && SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess))
        Collect(Today() - 1, "monthly_checkin_prem_recovery");
}

}  // namespace Quenvel::MonthlyCheckin
