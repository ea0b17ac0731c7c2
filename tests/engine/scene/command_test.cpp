#include "engine/scene/command.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

struct Tip : Command {
    explicit Tip(std::string words) : text(std::move(words)) {}
    std::string text;
};
struct OnlyTip : Tip {
    using Tip::Tip;
    static constexpr bool replacesLast = false;
};
struct NewestTip : Tip {
    using Tip::Tip;
    static constexpr bool replacesLast = true;
};
struct Thanks : Tip {
    explicit Thanks(const Tip& before) : Tip("Thanks for " + before.text) {}
    static constexpr bool replacesLast = true;
};
struct Gift : Tip {
    using Tip::Tip;
    static constexpr bool survivesScenes = true;
    using Next = Thanks;
};

class CommandTest : public testing::Test {
  protected:
    template <class T>
    T* Find(const SceneObject& parent) const {
        for (const auto& child : parent.Children())
            if (T* const found = child->Find<T>()) return found;
        return nullptr;
    }
    FrameLoop loop;
    Scene scene;
    SceneObject& object = scene.Root().AddChild("object");
};

TEST_F(CommandTest, TimerEndsOnceAndIsDestroyed) {
    int ends = 0;
    TimerCommand& timer = Command::Create<TimerCommand>(object, 1);
    timer.Finished.Connect([&](bool isSuccess) {
        ends += isSuccess;
        timer.Finish(false);
    });
    for (int frame = 0; frame < 9; ++frame) loop.Step(0.1);
    EXPECT_EQ(ends, 0);
    for (int frame = 0; frame < 9; ++frame) loop.Step(0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(object.Children().empty());
}

TEST_F(CommandTest, ObjectHasOneCommandOfAKindThatReplacesTheLast) {
    Command::Create<OnlyTip>(object, "first");
    EXPECT_EQ(Command::Create<OnlyTip>(object, "second").text, "first");
    bool wasEnded = false;
    Command::Create<NewestTip>(object, "first").Finished.Connect([&](bool isSuccess) { wasEnded = isSuccess; });
    EXPECT_EQ(Command::Create<NewestTip>(object, "second").text, "second");
    EXPECT_TRUE(wasEnded);
    EXPECT_EQ(object.Children().size(), 2u);
}

TEST_F(CommandTest, NextCommandFollowsOnlyASuccess) {
    Command::Create<Gift>(object, "nothing").Finish(false);
    EXPECT_FALSE(Find<Thanks>(scene.Root()));
    Gift& gift = Command::Create<Gift>(object, "the rose");
    object.Destroy();
    loop.Step(0.1);
    gift.Finish(true);
    loop.Step(0.1);
    ASSERT_TRUE(Find<Thanks>(scene.Root()));
    EXPECT_EQ(Find<Thanks>(scene.Root())->text, "Thanks for the rose");
}

}  // namespace
}  // namespace Quenvel
