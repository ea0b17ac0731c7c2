#pragma once

#include <functional>

#include "engine/loop/task.h"

namespace Quenvel {

// Published when a member has collected the daily diamonds.
struct DailyDiamondsReceivedEvent {};

// The daily diamonds of premium members.
namespace PremiumBenefits {

// Returns the daily diamonds of an offer that is configured with this number. 0 stands for the usual number.
int DiamondsPerDay(int configured);
int OfferedDiamondsPerDay();  // for players who become members now
bool CanReceiveDailyDiamonds();
// Grants the daily diamonds in this frame, and then plays `motion`. Does nothing if they aren't available yet.
void ClaimDailyDiamonds(std::function<Task<>()> motion = {});

}  // namespace PremiumBenefits

}  // namespace Quenvel
