#include "ui/motion/small_loop.h"

#include "tests/ui/widgets/widget_test.h"

namespace Quenvel {
namespace {

TEST_F(WidgetTest, EachKindOfSmallLoopMovesItsNode) {
    Show(
        R"(Box { "punch", w = 90, h = 90, fill = "lamp", loop = { kind = "punch", seconds = 1, pause = 1, delay = 1, swings = 2 } },
        Box { "steps", w = 90, h = 90, fill = "lamp", loop = { kind = "steps", seconds = 1, steps = 4 } },
        Box { "path", w = 90, h = 90, fill = "lamp",
            loop = { kind = "path", seconds = 2, pause = 9, points = { { 10, 0 }, { 10, 300 }, { 110, 300 } } } },
        Stack { w = 90, h = 90, loop = { kind = "relay", seconds = 1 },
            Box { "first", w = 20, h = 20, motion = { kind = "fade", seconds = .3 }, opacity = 0 },
            Box { "second", w = 20, h = 20, motion = { kind = "fade", seconds = .3 }, opacity = 0 } },
        Box { "waits", w = 90, h = 90, fill = "lamp", loop = { kind = "steps", seconds = 1, starts = "code" } })");
    game.RunFor(0.2);  // in addition to the 0.1 s in `Show`
    EXPECT_EQ(Find("punch").GetPose().scale.x, 1);
    EXPECT_EQ(Find("steps").GetPose().turn, 90);
    EXPECT_EQ(Find("path").GetPose().offset.x, 10);
    EXPECT_NEAR(Find("path").GetPose().offset.y, 60, 8);
    EXPECT_GT(Find("first").GetPose().opacity, 0.5f);
    EXPECT_EQ(Find("second").GetPose().opacity, 0);
    game.RunFor(0.95);
    EXPECT_GT(Find("punch").GetPose().scale.x, 1.02f);
    EXPECT_EQ(Find("first").GetPose().opacity, 0);  // has faded out again
    EXPECT_GT(Find("second").GetPose().opacity, 0.3f);
    game.RunFor(1.5);
    EXPECT_NEAR(Find("path").GetPose().offset.x, 110, 8);
    EXPECT_EQ(Find("punch").GetPose().scale.x, 1);

    SmallLoop& waits = *Find("waits").Find<SmallLoop>();
    EXPECT_EQ(Find("waits").GetPose().turn, 0);
    waits.Play();
    game.RunFor(0.3);
    EXPECT_GT(Find("waits").GetPose().turn, 0);
    waits.Stop();
    EXPECT_EQ(Find("waits").GetPose().turn, 0);
}

TEST_F(WidgetTest, DriftLoopEndsAtItsTarget) {
    Show(R"(Box { "purse", w = 90, h = 90, anchor = "top right", fill = "lamp" },
        Box { "coin", w = 30, h = 30, anchor = "bottom", fill = "lamp", loop = { kind = "drift", to = "purse", seconds = 1, pause = 9 } })");
    const Rect start = Find("coin").OnStage();
    game.RunFor(1.2);
    EXPECT_LT(Find("coin").OnStage().y, start.y);
    EXPECT_EQ(Find("coin").OnStage().Middle(), Find("purse").OnStage().Middle());
    Find("coin").Find<SmallLoop>()->Stop();
    EXPECT_EQ(Find("coin").GetPose().offset, Vec());
}

TEST_F(WidgetTest, DelayedMotionWaitsAtItsStart) {
    Show(
        "Box { 'late', w = 90, h = 90, fill = 'lamp', motion = { kind = 'fade', starts = 'shown', delay = 1, seconds = "
        ".2 } }");
    game.RunFor(0.5);
    EXPECT_EQ(Find("late").GetPose().opacity, 0);
    game.RunFor(1);
    EXPECT_EQ(Find("late").GetPose().opacity, 1);
}

}  // namespace
}  // namespace Quenvel
