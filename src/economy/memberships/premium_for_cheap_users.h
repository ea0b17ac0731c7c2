#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>

#include "economy/rewards/reward_service.h"

namespace Quenvel {

struct PremiumForCheapUsersJsonData {
    std::string TrialSubscriptionId;
    std::string PaidSubscriptionId;
    int ShowCooldownSeconds = 0;
    int ShowTimesPerSession = 0;
    int ShowTimesEver = 0;
    int HeartsPerDay = 0;
};
BOOST_DESCRIBE_STRUCT(PremiumForCheapUsersJsonData, (),
                      (TrialSubscriptionId, PaidSubscriptionId, ShowCooldownSeconds, ShowTimesPerSession, ShowTimesEver,
                       HeartsPerDay))

// Premium access for players who have never tried it, now and then. The limits hold for all places that offer it.
namespace PremiumSubForCheapUsers {

// None: not now.
std::optional<PremiumForCheapUsersJsonData> GetDue();
// Some presents lead to it: those of challenges, advertisements, chapters and the wheel.
bool IsReason(RewardSource source);
void OnOfferShown();

}  // namespace PremiumSubForCheapUsers

}  // namespace Quenvel
