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

// An occasional offer of premium access for players who have never tried it. All places share its limits.
namespace PremiumSubForCheapUsers {

// Returns nullopt if the offer may not be shown now.
std::optional<PremiumForCheapUsersJsonData> GetDue();
// Whether the offer may follow rewards from this source: challenges, ads, chapters and the wheel.
bool MayFollow(RewardSource source);
void OnOfferShown();

}  // namespace PremiumSubForCheapUsers

}  // namespace Quenvel
