#pragma once

#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

// A goal that is reached when the player has spent as much as the goal's product costs.
struct TopUpLevel {
    int index = 0;
    std::string goal;  // a product ID, also stored when the level is claimed
    std::vector<Reward> rewards;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(TopUpLevel, (), (index, goal, rewards))

// Rewards for money spent in the shop. The value of the remote key `TopUpLiveopsData`.
struct TopUpLiveopsData {
    int startFromSession = 0;
    std::vector<TopUpLevel> levels;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(TopUpLiveopsData, (), (startFromSession, levels))

namespace TopUpLiveops {

// Whether purchases of this player currently count towards a goal.
bool IsFeatureEnabled();
// Returns the unclaimed levels in order, without those whose product has no store price or configured price.
std::vector<TopUpLevel> GetActiveLevels();
// Whether banners and buttons may lead to the window: only if there is a goal to show.
bool IsAdvertised();

struct Progress {
    std::string spent, goal, left;  // formatted as prices
    float part = 0;                 // 0 to 1
    bool isReached = false;
};
Progress GetProgress(const TopUpLevel& level);

// Grants the rewards of a reached level once. Returns false if there is nothing to grant.
bool Claim(const TopUpLevel& level);

}  // namespace TopUpLiveops
}  // namespace Quenvel
