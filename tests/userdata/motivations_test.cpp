#include "userdata/motivations.h"

#include <gtest/gtest.h>

namespace Quenvel::Motivations {
namespace {

using enum EmotionsType;

TEST(Motivations, BestIsTheEarliestInATie) {
    EXPECT_EQ(Best({{HOT, 12}, {WEALTHY, 30}, {ROMANTIC, 30}}), WEALTHY);
    EXPECT_EQ(Best({{HOT, 12}}), ROMANTIC);
    EXPECT_EQ(Best({}), ROMANTIC);
}

TEST(Motivations, PlayerIsRankedAmongAllPlayers) {
    json::object top;
    for (int place = 1; place <= 50; ++place)
        top["player" + std::to_string(place)] = {{"HOT", 150 - place}, {"WEALTHY", 0}, {"ROMANTIC", "?"}};
    struct Case {
        EmotionsType type;
        std::string id;
        int points, players;
        std::optional<int> rank;
    };
    for (const Case& test :
         {Case{HOT, "player7", 0, 1050, 7}, Case{HOT, "me", 40, 1050, 650}, Case{HOT, "me", 0, 50, 50},
          Case{WEALTHY, "me", 0, 1050, 0}, Case{ROMANTIC, "me", 5, 1050, 0}, Case{NAUGHTY, "me", 5, 1050, 0}})
        EXPECT_EQ(Rank(test.type, test.id, test.points, top, test.players), test.rank)
            << test.id << " " << test.points << " " << test.players;
    EXPECT_EQ(Rank(HOT, "me", 40, {}, 1000), std::nullopt);
}

TEST(Motivations, TitleDependsOnTheRank) {
    for (const auto& [rank, title] : std::map<int, std::string_view>{{0, "TXT_RANK_NEWCOMER"},
                                                                     {1, "TXT_RANK_1"},
                                                                     {4, "TXT_RANK_TOP_10"},
                                                                     {11, "TXT_RANK_TOP_50"},
                                                                     {100, "TXT_RANK_TOP_100"},
                                                                     {101, "TXT_RANK_NEWCOMER"}})
        EXPECT_EQ(RankTitle(rank), title) << rank;
}

}  // namespace
}  // namespace Quenvel::Motivations
