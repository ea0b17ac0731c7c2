#include "userdata/motivations.h"

#include <cmath>

namespace Quenvel::Motivations {

EmotionsType Best(const Points& points) {
    if (points.size() < 2) return EmotionsType::ROMANTIC;
    return std::ranges::max_element(points, {}, &Points::value_type::second)->first;
}

std::optional<int> Rank(EmotionsType type, const std::string& userId, int points, const json::object& top,
                        int playerCount) {
    if (const auto own = top.find(userId); own != top.end()) return static_cast<int>(own - top.begin()) + 1;
    if (top.empty()) return std::nullopt;
    const json::value& last = (top.end() - 1)->value();
    const std::string name = FromJson<std::string>(WriteValue(type));
    const json::value* const score = last.is_object() ? last.get_object().if_contains(name) : nullptr;
    const auto lowest = static_cast<float>(score ? TryFromJson<int>(*score, "leaderboard").value_or(0) : 0);
    // Assumes that the points of all other players are spread evenly between 0 and the lowest of the top players.
    constexpr int topCount = 50;
    const float rank =
        (lowest - static_cast<float>(points)) / (lowest / static_cast<float>(playerCount - topCount)) + topCount;
    return std::abs(rank) < 1e9f ? static_cast<int>(rank) : 0;  // infinite if `lowest` is 0
}

std::string_view RankTitle(int rank) {
    constexpr std::pair<int, std::string_view> titles[] = {{1, "TXT_RANK_1"},       {2, "TXT_RANK_2"},
                                                           {3, "TXT_RANK_3"},       {10, "TXT_RANK_TOP_10"},
                                                           {50, "TXT_RANK_TOP_50"}, {100, "TXT_RANK_TOP_100"}};
    if (rank > 0)
        for (const auto& [last, title] : titles)
            if (rank <= last) return title;
    return "TXT_RANK_NEWCOMER";
}

}  // namespace Quenvel::Motivations
