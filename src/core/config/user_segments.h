#pragma once

#include "core/config/pay_segment.h"

// Assigns the player to a pay segment, and looks up the limits and rewards of a segment.
namespace Quenvel::UserSegments {

struct Player {
    bool madePurchase = false;
    int sessionCount = 0;
};
PaySegment Choose(const Player& player);

int GetDailySpinLimit(PaySegment segment);
int GetRewardedAdReward(PaySegment segment, bool isMember = false);  // diamonds for a rewarded ad
bool IsWithoutAds(PaySegment segment);                               // sees no interstitial ads
bool IsBelowSpinThreshold(PaySegment segment, int amount);           // the wheel's reward counts as small

}  // namespace Quenvel::UserSegments
