#pragma once

#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

enum class MonthlyCheckinDayState;

// A goal: an extra reward for this number of collected days.
struct MonthlyCheckinThreshold {
    int days = 0;
    Reward reward;
};
BOOST_DESCRIBE_STRUCT(MonthlyCheckinThreshold, (), (days, reward))

struct MonthlyCheckinDataContainer {
    std::vector<Reward> rewards;  // for each day of the month
    std::vector<MonthlyCheckinThreshold> thresholds;
    int missedDayPrice = 0;  // diamonds
};
BOOST_DESCRIBE_STRUCT(MonthlyCheckinDataContainer, (), (rewards, thresholds, missedDayPrice))

// A reward for each day of the month, to be collected on that day. If the player missed yesterday's, it can be
// recovered after today's is collected.
namespace MonthlyCheckin {

bool IsOn();
MonthlyCheckinDataContainer Data();
int Today();  // day of the month
int DaysInMonth();
std::string MonthName();  // in the player's language
MonthlyCheckinDayState StateOf(int day);

bool CanClaimToday();
bool CanRecoverYesterday();

// Gives the rewards of all goals that are reached, unless they were given before.
void GiveGoalRewards();

// These collect a day, including the goals that it reaches. They do nothing if the day can't be collected.
void ClaimToday();
void RecoverForDiamonds();
void RecoverForFree();  // for members only

}  // namespace MonthlyCheckin

}  // namespace Quenvel
