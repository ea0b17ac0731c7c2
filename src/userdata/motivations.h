#pragma once

#include <optional>
#include <string>

#include "engine/text/ordered_map.h"
#include "userdata/sections/kinds.h"

// What stories reward in a player, and how the player stands in it among all others.
namespace Quenvel::Motivations {

using Points = OrderedMap<EmotionsType, int>;

// The one with the most points; of equals the earlier one.
EmotionsType Best(const Points& points);

// The player's place from 1 on. `top` has the best players by id, highest first; whoever is not among them is placed by
// the distance to the last of them. None when nothing can be said.
std::optional<int> Rank(EmotionsType type, const std::string& userId, int points, const json::object& top,
                        int playerCount);

// Key of the title's translation.
std::string_view RankTitle(int rank);

}  // namespace Quenvel::Motivations
