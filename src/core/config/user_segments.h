#pragma once

#include <string>

#include "core/config/pay_segment.h"

// What a pay segment means for its player.
namespace Quenvel::UserSegments {

struct Player {
    std::string testerSegment;  // a tester's choice; empty: none
    bool madePurchase = false;
    int sessionCount = 0;
};
PaySegment Choose(const Player& player);

int GetDailySpinLimit(PaySegment segment);
int GetRewardedAdReward(PaySegment segment, bool isMember = false);  // diamonds for an advertisement
bool IsWithoutAds(PaySegment segment);                               // no advertisements unasked
bool IsBelowSpinThreshold(PaySegment segment, int amount);           // a small win on the wheel

}  // namespace Quenvel::UserSegments
