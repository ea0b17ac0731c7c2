#include "engine/motion/cross_fade.h"

#include "engine/loop/jobs.h"
#include "tests/engine/view/view_test.h"

namespace Quenvel {
namespace {

class CrossFadeTest : public ViewTest {
  protected:
    static PicturePtr Square(const std::string& color) {
        return LoadPicture({{color, [color]() -> std::string {
                                 if (color.empty()) throw std::runtime_error("lost");
                                 return "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'>"
                                        "<rect width='9' height='9' fill='" +
                                        color + "'/></svg>";
                             }}});
    }
    void RunUntilIdle() {
        for (int i = 0; i < 20; ++i) {
            jobs.WaitUntilIdle();
            loop.Step(0.1);
        }
    }
    Jobs jobs;
};

TEST_F(CrossFadeTest, FinishedAndCancelledFadesShowTheNewPicture) {
    Show("return Pic { 'shown', w = 400, h = 400 }");
    Pic& pic = Find<Pic>("shown");
    const auto change = [&](const PicturePtr& next) { return CrossFade(pic, next, 0.3f); };
    const PicturePtr red = Square("#ff0000");
    const PicturePtr blue = Square("#0000ff");

    Task<> first = change(red);
    EXPECT_TRUE(first.IsDone()) << "there was nothing to fade from";
    RunUntilIdle();
    Task<> second = change(blue);
    EXPECT_EQ(pic.Shown(), red);
    RunUntilIdle();
    EXPECT_TRUE(second.IsDone());
    EXPECT_EQ(pic.Shown(), blue);

    Task<> cancelled = change(red);
    loop.Step(0.1);
    cancelled.Cancel();
    EXPECT_EQ(pic.Shown(), red);
    EXPECT_EQ(pic.Appearance().effect, PictureEffect::None);

    Task<> lost = change(Square(""));
    RunUntilIdle();
    EXPECT_TRUE(lost.IsDone());
    EXPECT_EQ(pic.Shown(), red) << "an unreadable picture replaces nothing";
}

TEST_F(CrossFadeTest, LaterFadeReplacesTheEarlierOne) {
    Show("return Pic { 'shown', w = 400, h = 400 }");
    Pic& pic = Find<Pic>("shown");
    const PicturePtr red = Square("#ff0000"), green = Square("#00ff00"), blue = Square("#0000ff");
    for (const PicturePtr& picture : {green, blue, red}) {
        pic.SetPicture(picture);
        RunUntilIdle();
    }
    Task<> fading = CrossFade(pic, green, 0.3f);
    loop.Step(0.1);
    fading = CrossFade(pic, blue, 0.3f);
    EXPECT_EQ(pic.Shown(), red) << "the green picture never appears in full";
    EXPECT_EQ(pic.Appearance().other, blue);
    RunUntilIdle();
    EXPECT_EQ(pic.Shown(), blue);
    EXPECT_EQ(pic.Appearance().effect, PictureEffect::None);
}

TEST_F(CrossFadeTest, TintAppliesToAllLayers) {
    Show("return Pic { 'shown', w = 1080, h = 1920 }");
    Find<Pic>("shown").SetPicture(CombinePictures({Square("#ffffff"), nullptr, Square("#ff8040")}, {128, 255, 0}));
    RunUntilIdle();
    EXPECT_EQ(screen.ReadPixels().At(20, 20), 0xff808000);
}

}  // namespace
}  // namespace Quenvel
