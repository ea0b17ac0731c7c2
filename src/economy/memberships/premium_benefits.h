#pragma once

#include <functional>

#include "engine/loop/task.h"

namespace Quenvel {

// Published when a member has collected the diamonds of the day.
struct DailyDiamondsReceivedEvent {};

// What members of premium access get each day.
namespace PremiumBenefits {

int OfferedDiamondsPerDay();  // to players who become members now
bool CanReceiveDailyDiamonds();
// Gives them in this frame; `motion` shows it. Nothing happens when they are not due.
void ClaimDailyDiamonds(std::function<Task<>()> motion = {});

}  // namespace PremiumBenefits

}  // namespace Quenvel
