#include "ui/motion/flight_target.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/widget_test.h"

namespace Quenvel {
namespace {

TEST_F(WidgetTest, RewardsFlyToTheFirstVisibleCounter) {
    Show(R"(Column { gap = 20,
        Column { "covered", Icon { "first", src = "diamond", flightTarget = "stars" } },
        Icon { "second", src = "diamond", flightTarget = "stars" },
        Icon { "third", src = "ticket", flightTarget = "tickets" } })");
    Find("covered").SetVisible(false);
    game.RunFor(0.1);
    Node* const target = FindFlightTarget("stars");
    ASSERT_EQ(target, &Find("second"));
    EXPECT_EQ(FindFlightTarget("spins"), nullptr);

    int arrived = 0;
    Fly("interface/diamond", {400, 1400, 300, 300}, target->OnStage(), [&arrived] { ++arrived; });
    game.RunFor(0.3);
    EXPECT_TRUE(game.Find("flying"));
    EXPECT_EQ(arrived, 0);
    game.RunFor(0.3);
    EXPECT_EQ(arrived, 1);
    game.RunFor(0.3);
    EXPECT_FALSE(game.Find("flying"));
}

}  // namespace
}  // namespace Quenvel
