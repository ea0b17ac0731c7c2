#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "userdata/sections/reward.h"
#include "userdata/user_data.h"

namespace Quenvel {

class Node;

// Describes a kind of reward: its names, its pictures and its effect.
struct RewardKind {
    RewardType type;
    const char* analyticsName;
    std::string (*picture)(int amount);  // an amount of 1 gives the small icon
    std::string (*text)(int amount);     // short, shown next to the picture
    std::string (*name)(int amount);     // in full, such as "320 diamonds"
    // Gives the reward to the player. Returns the new balance, or nullopt if analytics don't report this kind.
    std::optional<int> (*apply)(UserData& player, int amount);
};
const RewardKind& KindOf(RewardType type);
// Returns false if a newer version on another device has stored a kind of reward that this version doesn't know.
bool AreKindsKnown(const std::vector<Reward>& rewards);

// Shows the icon and the amount in the first picture and the first text of a node, such as a `Prize` in a layout.
// `sign` precedes amounts that are plain numbers.
void ShowReward(Node& node, const Reward& reward, std::string_view sign = "+");

std::string AmountText(int amount);  // with the thousands separator of the player's language: "2,000"

// "40 diamonds and 5 tickets"
std::string NameOf(const std::vector<Reward>& rewards);

inline bool IsCurrency(RewardType type) { return type == RewardType::Diamond || type == RewardType::Ticket; }

}  // namespace Quenvel
