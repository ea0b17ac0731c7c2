#include "ui/motion/animations_controller.h"

#include "tests/ui/widgets/widget_test.h"

namespace Quenvel {
namespace {

class MotionGroupTest : public WidgetTest {
  protected:
    AnimationsController& Group(const std::string& motions) {
        return *Show(R"(Box { "group", motions = )" + motions + R"(,
            Box { "a", w = 50, h = 50, fill = "lamp", motion = { kind = "fade", seconds = .2 } },
            Box { "b", w = 50, h = 50, fill = "lamp", motion = { kind = "slideIn", side = "right", distance = 100, seconds = 1 } },
            Box { "c", w = 50, h = 50, fill = "lamp" } })")
                    .FindNode("group")
                    ->Find<AnimationsController>();
    }
    std::function<void()> Note(const std::string& text) {
        return [this, text] { log += text; };
    }
    std::string log;
};

TEST_F(MotionGroupTest, GroupFinishesWithItsLastMotion) {
    AnimationsController& group =
        Group("{ { element = 'a' }, { element = 'b', delay = .5, reverse = true }, { element = 'c' } }");
    group.Play(Note("shown"));
    game.RunFor(1.4);
    EXPECT_EQ(log, "");
    game.RunFor(0.3);
    EXPECT_EQ(log, "shown");
    EXPECT_EQ(Find("b").GetPose().offset.x, 100);  // this member plays in reverse

    group.PlayReverse(Note(" hidden"));
    game.RunFor(2);
    EXPECT_EQ(log, "shown hidden");
    EXPECT_EQ(Find("a").GetPose().opacity, 0);
    EXPECT_EQ(Find("b").GetPose().offset.x, 0);
}

TEST_F(MotionGroupTest, EmptyGroupFinishesImmediately) {
    Group("{}").Play(Note("done"));
    EXPECT_EQ(log, "done");
    Group("{ { element = 'nobody' } }").PlayReverse(Note(" done"));
    EXPECT_EQ(log, "done done");
}

TEST_F(MotionGroupTest, InterruptedPlayDropsItsCallback) {
    AnimationsController& group = Group("{ { element = 'a', delay = .5 }, { element = 'b' } }");
    group.Play(Note("wrong"));
    game.RunFor(0.2);
    group.PlayReverse(Note("closed"));
    game.RunFor(2);
    EXPECT_EQ(log, "closed");
    EXPECT_EQ(Find("a").GetPose().opacity, 0);  // the delayed start of the first play was cancelled
}

TEST_F(MotionGroupTest, CallbackCanStartTheNextPlay) {
    AnimationsController& group = Group("{ { element = 'a' } }");
    group.Play([this, &group] {
        log += "one ";
        group.PlayReverse(Note("two"));
    });
    game.RunFor(1);
    EXPECT_EQ(log, "one two");
}

}  // namespace
}  // namespace Quenvel
