#include <gmock/gmock.h>

#include "engine/net/json_lines.h"
#include "engine/text/json.h"
#include "tests/ui/widgets/widget_test.h"
#include "ui/rating/new_rate_panel.h"

namespace Quenvel {
namespace {

using RatingTest = WidgetTest;

TEST_F(RatingTest, StarsFillOneByOneAndEmptyAtOnce) {
    Show("Stars { 'stars', pause = .3 }");
    RateUsStarSelector& row = *As<RateUsStarSelector>(Find("stars"));
    const auto filled = [this] {
        return std::ranges::count_if(std::vector{"1", "2", "3", "4", "5"}, [this](const char* star) {
            return Find(star).FindNode("starSelect")->IsActive();
        });
    };
    game.Tap("3");
    EXPECT_EQ(row.Stars(), 3);
    EXPECT_EQ(filled(), 1);
    game.RunFor(0.35);
    EXPECT_EQ(filled(), 2);
    game.Tap("5");  // continues from the stars that are already filled
    game.RunFor(1.2);
    EXPECT_EQ(filled(), 5);
    game.Tap("2");
    EXPECT_EQ(filled(), 2);
}

TEST_F(RatingTest, LowRatingAsksForFeedbackAndOnlyItsLengthIsReported) {
    Show("Card { anchor = 'bottom', Layout 'new_rate_panel' }");
    NewRatePanel& panel = *As<NewRatePanel>(Find("ratePanel"));
    const auto reported = [&]() -> json::value {
        panel.SendRating("test");
        game.RunFor(3);
        for (const json::value& line : ReadJsonLines(game.folder / "cloud" / "outbox" / "cloud_analytics.jsonl"))
            if (line.at("event") == "rate_us_2") return line.at("parameters");
        return nullptr;
    };
    EXPECT_TRUE(reported().is_null()) << "no stars, no report";
    game.Tap("4");
    EXPECT_FALSE(Find("feedbackPanel").IsActive());
    game.Tap("3");
    game.RunFor(0.4);
    game.Tap("feedbackInputField");
    game->engine.stage.input.TypeText("More cats, please");
    game.Tap("5");
    EXPECT_TRUE(Find("feedbackPanel").IsActive()) << "the text must be kept";
    const std::string report = ToJson(reported());
    EXPECT_THAT(report, testing::HasSubstr(R"(["rating",5],["reason","test"],["feedback","17"])"));
    EXPECT_THAT(report, testing::Not(testing::HasSubstr("cats")));
}

}  // namespace
}  // namespace Quenvel
