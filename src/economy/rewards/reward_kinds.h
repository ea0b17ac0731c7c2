#pragma once

#include <optional>
#include <string>
#include <vector>

#include "userdata/sections/reward.h"
#include "userdata/user_data.h"

namespace Quenvel {

class Node;

// All there is to know of a kind of reward: how it is called, how it looks and what it does.
struct RewardKind {
    RewardType type;
    const char* analyticsName;
    std::string (*picture)(int amount);  // of one: the small icon
    std::string (*text)(int amount);     // beside either, short
    std::string (*name)(int amount);     // by itself, "320 diamonds"
    // Gives it to the player. Yields what the player then has of it; none: reports need no word of it.
    std::optional<int> (*apply)(UserData& player, int amount);
};
const RewardKind& KindOf(RewardType type);
// None of them is of a kind that only a newer version has, which has stored it on another phone.
bool AreKnown(const std::vector<Reward>& rewards);

// Its icon and how much it is, in the first picture and the first text of a node: a `Prize` in layouts.
void ShowReward(Node& where, const Reward& reward);

std::string AmountText(int amount);  // "2,000", as the language writes it

// "40 diamonds and 5 tickets"
std::string NameOf(const std::vector<Reward>& rewards);

inline bool IsCurrency(RewardType type) { return type == RewardType::Diamond || type == RewardType::Ticket; }

}  // namespace Quenvel
