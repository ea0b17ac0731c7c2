#include <gtest/gtest.h>

#include <ctime>

#include "engine/loop/jobs.h"
#include "engine/render/screen.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

// Returns the CPU time of all threads, because other programs on the machine delay the frames.
double WorkedMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Draws a typical scene of a book, with a character and answers, in full size and without a GPU.
TEST(Speed, FramesAreDrawnInTime) {
#ifdef QUENVEL_SANITIZE
    GTEST_SKIP() << "Sanitizers make drawing too slow to measure";
#endif
    AddPictureFolder(QUENVEL_SOURCE_DIR "/content/books");
    FrameLoop loop;
    Jobs jobs;
    Screen screen({.isOffscreen = true});
    const PicturePtr place = LoadPicture("places/cafe");
    const PicturePtr figure = LoadPicture(
        "hero_noah/noah_male_black hero_noah/noah_waistcoat hero_noah/noah_default hero_noah/front_noah_curls");
    const BoxLook paper{.fill = {251, 242, 225},
                        .edge = {205, 180, 142},
                        .edgeHeight = 10,
                        .radius = 36,
                        .shadowDown = 8,
                        .shadowSize = 18,
                        .shadowOpacity = 0.3f};
    const auto answers = [&](Painter& painter, std::uint64_t id, float y) {
        for (int i = 0; i < 3; ++i, y += 174) {
            painter.Box(id++, {48, y, 984, 152}, paper);
            painter.Text(id++, {92, y, 896, 142}, LayOutText("“Where did you find it?”", {}, 896), {20, 34, 47});
        }
    };
    const auto scene = [&](Painter& painter, float part) {
        painter.Picture(1, {0, 0, 1080, 1920}, place, {});
        painter.Picture(2, {0, 0, 1080, 1920}, figure, {.fit = PictureFit::Contain});
        painter.Push({.opacity = part, .offset = {0, 32 * (1 - part)}});
        answers(painter, 10, 1356);
        painter.Pop();
    };
    const auto window = [&](Painter& painter, float part) {
        scene(painter, 1);
        painter.Backdrop(20, {0, 0, 1080, 1920}, 9);
        painter.Push({.opacity = part, .offset = {0, 64 * (1 - part)}});
        painter.Box(21, {0, 0, 1080, 1920}, {.fill = {12, 22, 32, 100}});
        painter.Box(22, {48, 700, 984, 900}, paper);
        answers(painter, 30, 900);
        painter.Pop();
    };
    const auto median = [&](const char* name, const std::function<void(Painter&, float)>& paint) {
        std::vector<double> frames;
        for (int i = 0; i < 60; ++i) {
            const double start = WorkedMilliseconds();
            paint(screen.BeginFrame(), static_cast<float>(i) / 59);
            screen.EndFrame();
            frames.push_back(WorkedMilliseconds() - start);
            jobs.WaitUntilIdle();
            loop.Step(0.016);
        }
        std::ranges::sort(frames);
        fmt::print("{}: {:.3f} ms, longest {:.1f} ms\n", name, frames[30], frames.back());
        return frames[30];
    };
    median("first frames", scene);
    ASSERT_TRUE(place->IsReady() && figure->IsReady());
    EXPECT_LT(median("idle", [&](Painter& painter, float) { scene(painter, 1); }), 0.2);
    EXPECT_LT(median("answers appear", scene), 8);
    EXPECT_LT(median("a window opens", window), 16);
    const auto turning = [&](Painter& painter, float part) {
        painter.Picture(1, {0, 0, 1080, 1920}, place, {});
        painter.Push({.turn = 30 * part + 1, .pivot = {540, 900}});
        painter.Picture(40, {90, 300, 900, 1200}, place, {.radius = 36});
        painter.Pop();
    };
    median("first frames of what turns", turning);
    EXPECT_LT(median("a card turns", turning), 24);
}

}  // namespace
}  // namespace Quenvel
