#pragma once

#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

enum class MonthlyCheckinDayState;

// A number of collected days that brings something besides.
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

// A present for each day of the month, taken on that day; yesterday's, if it was missed, may follow today's.
namespace MonthlyCheckin {

bool IsOn();
MonthlyCheckinDataContainer Data();
int Today();  // from 1
int DaysInMonth();
std::string MonthName();  // in the player's language
MonthlyCheckinDayState StateOf(int day);

bool CanClaimToday();
bool CanRecoverYesterday();

// What the collected days have reached and was not given yet.
void GiveGoals();

// Each gives the day and what it completes, or does nothing.
void ClaimToday();
void RecoverForDiamonds();
void RecoverForFree();  // members

}  // namespace MonthlyCheckin

}  // namespace Quenvel
