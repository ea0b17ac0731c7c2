#pragma once

#include "userdata/stored.h"

namespace Quenvel {

// Ad-free periods, and the cooldowns between rewarded ads.
class AdsData : public Section {
  public:
    using Section::Section;

    Stored<bool> isAdsFree{this, "IsAdsFree"};
    Stored<DateTime> tempAdsFreeExpiredDate{this, "TempAdsFreeExpiredDate"};
    bool IsAdsFreeNow() const;

    Stored<int> totalAdsShown{this, "TotalAdsShown"};
    Stored<DateTime> nextRewardedAdWillAvailable{this, "NextRewardedAdWillAvailable", Write::Changed};
    Stored<int> currentRewardsToClaimPerCooldown{this, "CurrentRewardsToClaimPerCooldown", -1};
    Stored<int> currentAdsCooldownCount{this, "CurrentAdsCooldownCount"};
    Stored<int> minutesForNextFreeAd{this, "MinutesForNextFreeAd"};

    Stored<int> adTVFirstBlockCount{this, "AdTVFirstBlockCount"};
    Stored<int> adTVFirstBlockRewardsIndex{this, "AdTVFirstBlockRewardsIndex"};
    Stored<DateTime> adTVFirstBlockNextWillBeAvailable{this, "AdTVFirstBlockNextWillBeAvailable", Write::Changed};
    Stored<int> adTVSecondBlockCount{this, "AdTVSecondBlockCount"};
    Stored<int> adTVSecondBlockCountInRow{this, "AdTVSecondBlockCountInRow"};
    Stored<DateTime> adTVSecondBlockNextWillBeAvailable{this, "AdTVSecondBlockNextWillBeAvailable", Write::Changed};
    Stored<DateTime> adTVSecondBlockNextRoundWillBeAvailable{this, "AdTVSecondBlockNextRoundWillBeAvailable",
                                                             Write::Changed};
};

}  // namespace Quenvel
