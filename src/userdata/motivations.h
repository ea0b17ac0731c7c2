#pragma once

#include <optional>
#include <string>

#include "engine/text/ordered_map.h"
#include "userdata/sections/kinds.h"

// The motivations for which stories give points, and the player's rank among all players.
namespace Quenvel::Motivations {

using Points = OrderedMap<EmotionsType, int>;

// The motivation with the most points. In a tie, the first one wins. ROMANTIC if fewer than two have points.
EmotionsType Best(const Points& points);

// The player's rank, from 1. `top` contains the best players by ID, highest first. The rank of other players is
// estimated from their distance to the lowest of these, or 0 if that one has no points. Returns nullopt if `top` is
// empty.
std::optional<int> Rank(EmotionsType type, const std::string& userId, int points, const json::object& top,
                        int playerCount);

// The translation key of the title for this rank.
std::string_view RankTitle(int rank);

}  // namespace Quenvel::Motivations
