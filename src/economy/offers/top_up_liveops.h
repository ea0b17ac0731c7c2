#pragma once

#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

// A goal that is reached when the player has paid as much as this product costs.
struct TopUpLevel {
    int index = 0;
    std::string goal;  // a product of the store; also the mark of a claimed level
    std::vector<Reward> rewards;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(TopUpLevel, (), (index, goal, rewards))

// Rewards for what is bought in the shop, under the key `TopUpLiveopsData`.
struct TopUpLiveopsData {
    int startFromSession = 0;
    std::vector<TopUpLevel> levels;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(TopUpLiveopsData, (), (startFromSession, levels))

namespace TopUpLiveops {

// While it runs for this player, what is paid counts.
bool IsFeatureEnabled();
// Those not claimed yet, in their order. Without both prices, that of the store and that of the reports, there is no
// goal.
std::vector<TopUpLevel> GetActiveLevels();
// For what leads there: not without a goal to show.
bool IsAdvertised();

struct Progress {
    std::string spent, goal, left;  // as prices
    float part = 0;                 // 0 to 1
    bool isReached = false;
};
Progress GetProgress(const TopUpLevel& level);

// Gives the rewards of a reached level, once; false when there was nothing to give.
bool Claim(const TopUpLevel& level);

}  // namespace TopUpLiveops
}  // namespace Quenvel
