#include "engine/motion/tween.h"

#include "engine/motion/motion.h"
#include "tests/engine/view/view_test.h"

namespace Quenvel {
namespace {

class TweenTest : public ViewTest {
  protected:
    void SetUp() override {
        Show(
            R"(return Window { Box { "box", w = 100, h = 100, fill = "#000000" }, Box { "other", w = 100, h = 100 } })");
        box = &Find("box");
    }
    float Opacity() const { return box->GetPose().opacity; }
    float Across() const { return box->GetPose().offset.x; }
    std::function<void()> Note(const std::string& what) {
        return [this, what] { log.append(what).append(" "); };
    }
    std::string TakeLog() { return std::exchange(log, {}); }

    Node* box = nullptr;
    std::string log;
};

TEST_F(TweenTest, TweenGoesFromStartToEnd) {
    Animate(*box, {Property::OffsetX, 100, 200, 1, Ease::Linear}, Note("done"));
    Animate(*box, {Property::Fill, {}, Color{100, 200, 0, 255}, 1, Ease::Linear});
    EXPECT_EQ(Across(), 100);
    RunFor(0.5);
    EXPECT_NEAR(Across(), 150, 0.1);
    EXPECT_EQ(box->GetLook().fill.Get(), (Color{50, 100, 0, 255}));
    EXPECT_EQ(TakeLog(), "");
    RunFor(0.6);
    EXPECT_EQ(Across(), 200);
    EXPECT_EQ(TakeLog(), "done ");
    for (const Ease ease :
         {Ease::Linear, Ease::In, Ease::Out, Ease::InOut, Ease::Overshoot, Ease::Swing, Ease::Bounce}) {
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5);
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-5);
    }
}

TEST_F(TweenTest, TweenCanBeFinishedStoppedOrReplaced) {
    const Tween fade{Property::Opacity, 1, 0, 1, Ease::Linear};
    Animate(*box, fade, Note("finished")).Finish();
    EXPECT_EQ(Opacity(), 0);
    EXPECT_EQ(TakeLog(), "finished ");
    const TweenHandle stopped = Animate(*box, fade, Note("stopped"));
    RunFor(0.5);
    stopped.Stop();
    stopped.Finish();
    RunFor(1);
    EXPECT_NEAR(Opacity(), 0.5f, 0.01f);
    Animate(*box, fade, Note("replaced"));
    Animate(*box, {Property::OffsetX, 0, 5, 0.5f}, Note("untouched"));
    Animate(*box, {Property::Opacity, {}, 0.7f, 0.2f}, Note("newer"));
    RunFor(2);
    EXPECT_FLOAT_EQ(Opacity(), 0.7f);
    EXPECT_EQ(TakeLog(), "newer untouched ");
    Animate(*box, {Property::Opacity, 0, 1, 0}, Note("at once"));
    EXPECT_EQ(TakeLog(), "at once ");
    Animate(*box, fade, Note("destroyed"));
    box->Destroy();
    RunFor(2);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(TweenTest, SequencesPlayInOrder) {
    Node& other = Find("other");
    Sequence(box)
        .Append(*box, {Property::Opacity, 0, 1, 0.2f})
        .Call(Note("shown"))
        .Wait(0.3f)
        .Append(*box, {Property::OffsetX, 50, 0, 0.2f, Ease::Linear})
        .Join(other, {Property::OffsetX, 80, 0, 0.4f, Ease::Linear})
        .Play(Note("done"));
    EXPECT_EQ(Opacity(), 0);
    EXPECT_EQ(Across(), 50) << "has its start value already";
    RunFor(0.3);
    EXPECT_EQ(TakeLog(), "shown ");
    EXPECT_EQ(Across(), 50);
    RunFor(0.3);
    EXPECT_NEAR(Across(), 25, 3);
    EXPECT_NEAR(other.GetPose().offset.x, 60, 3);
    RunFor(0.4);
    EXPECT_EQ(TakeLog(), "done ");

    const TweenHandle looping = Sequence(box).Append(*box, {Property::Turn, 0, 90, 1, Ease::Linear}).Repeat(0).Play();
    RunFor(3.5);
    EXPECT_NEAR(box->GetPose().turn, 45, 2);
    EXPECT_TRUE(looping.IsPlaying());
    // A callback that starts the next tween, and a call that destroys its own target.
    Animate(*box, {Property::Opacity, 0, 1, 0.1f}, [this] {
        Animate(*box, {Property::Opacity, 1, 0, 0.1f}, Note("chained"));
    });
    Sequence(&other).Call([&other] { other.Destroy(); }).Wait(0.1f).Call(Note("never")).Play(Note("never"));
    RunFor(0.3);
    EXPECT_EQ(TakeLog(), "chained ");
    // Calls of a destroyed owner are dropped, even if they are due in the next frame.
    Sequence(box).Wait(0.5f).Call(Note("never")).Play();
    box->Destroy();
    loop.Step(0);
    loop.Step(1);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(TweenTest, TasksCanAwaitTweens) {
    const auto wait = [](TweenHandle handle, std::string* to) -> Task<> {
        const bool isFinished = co_await handle;
        to->append(isFinished ? "finished " : "ended ");
    };
    Tasks tasks;
    tasks.Run(wait(Animate(*box, {Property::OffsetX, 0, 5, 0.1f}), &log));
    tasks.Run(wait(Animate(*box, {Property::Opacity, 0, 1, 9}), &log));
    RunFor(0.2);
    EXPECT_EQ(TakeLog(), "finished ");
    box->Destroy();
    RunFor(0.1);
    EXPECT_EQ(TakeLog(), "ended ");
}

TEST_F(TweenTest, LayoutsDefineMotions) {
    Show(
        R"(return Window { Box { "card", w = 100, h = 100, motion = { kind = "slideIn", side = "down", distance = 64, seconds = .2, hideAfter = true } },
        Box { "pulse", loop = { kind = "scale", from = 1, to = 2, seconds = .5, swing = true, ease = "linear" } }, Button { "button" } })");
    Node& card = Find("card");
    Motion& motion = *card.Find<Motion>();
    EXPECT_EQ(card.GetPose().offset.y, 0) << "it doesn't start by itself";
    motion.Play(Note("in"));
    EXPECT_EQ(card.GetPose().offset.y, 64);
    RunFor(0.25);
    EXPECT_EQ(TakeLog(), "in ");
    EXPECT_FALSE(card.IsActive());
    // If the motion is played again from its own callback, the new callback is called as well.
    motion.PlayReverse([&] { motion.Play(Note("again")); });
    RunFor(0.5);
    EXPECT_EQ(TakeLog(), "again ");

    Node& pulse = Find("pulse");
    const float scale = pulse.GetPose().scale.x;
    RunFor(1);
    EXPECT_NEAR(pulse.GetPose().scale.x, scale, 0.05f);
    RunFor(0.25);
    EXPECT_GT(std::abs(pulse.GetPose().scale.x - scale), 0.2f);

    // The start is outside the page, whose height may have changed.
    Show(R"(return Window { Box { "falling", w = 100, h = 100, motion = { kind = "dropIn", side = "up" } } })");
    Node& falling = Find("falling");
    for (const float height : {1920.f, 2400.f, 2160.f}) {
        screen.Resize(Vec{1080, height} * 0.1f);
        falling.Find<Motion>()->Play();
        EXPECT_EQ(falling.GetPose().offset, (Vec{0, -height}));
    }

    Node& button = Find("button");
    stage.input.PointerDown(button.OnStage().Middle());
    RunFor(0.08);
    EXPECT_EQ(button.sink, 8);
    stage.input.PointerUp(button.OnStage().Middle());
    RunFor(0.15);
    EXPECT_EQ(button.sink, 0);
}

}  // namespace
}  // namespace Quenvel
