#include "engine/render/screen.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "engine/loop/jobs.h"

namespace Quenvel {
namespace {

const std::string bird = R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100">
    <rect width="200" height="100" fill="#204060"/><circle cx="50" cy="50" r="40" fill="#ff8000"/></svg>)";
const std::string moon = R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100">
    <circle cx="50" cy="50" r="45" fill="#ffee88"/></svg>)";
constexpr const char* mouth = R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100">
    <rect x="40" y="65" width="20" height="10" fill="{}"/></svg>)";

PicturePtr Svg(const std::string& name, const std::string& text) {
    return LoadPicture({PictureSource{name, [text] { return text; }}});
}

using Paint = std::function<void(Painter&)>;

struct ScreenTest : testing::Test {
    FrameLoop loop;
    Jobs jobs{2};
    PicturePtr birdPicture = Svg("bird", bird);
    PicturePtr moonPicture = Svg("moon", moon);

    bool Show(Screen& screen, const Paint& paint) {
        jobs.WaitUntilIdle();
        loop.Step(0.016);
        paint(screen.BeginFrame());
        return screen.EndFrame();
    }
    // Draws frames until everything is loaded and at rest.
    Screen::Image Settle(Screen& screen, const Paint& paint) {
        for (int i = 0; i < 6; ++i) Show(screen, paint);
        return screen.ReadPixels();
    }
};

int LargestDifference(const Screen::Image& a, const Screen::Image& b) {
    int largest = 0;
    for (std::size_t i = 0; i < a.pixels.size(); ++i)
        for (const int shift : {0, 8, 16})
            largest = std::max(largest, std::abs(static_cast<int>(a.pixels[i] >> shift & 255) -
                                                 static_cast<int>(b.pixels[i] >> shift & 255)));
    return largest;
}

double MeanDifference(const Screen::Image& a, const Screen::Image& b) {
    double sum = 0;
    for (std::size_t i = 0; i < a.pixels.size(); ++i)
        sum += std::abs(static_cast<int>(a.pixels[i] >> 8 & 255) - static_cast<int>(b.pixels[i] >> 8 & 255));
    return sum / static_cast<double>(a.pixels.size());
}

BoxLook Paper(float radius = 40) {
    return {.fill = {250, 240, 220}, .edge = {200, 180, 140}, .edgeHeight = 20, .radius = radius};
}

TEST_F(ScreenTest, BoxHasEdgeRoundCornersAndShadow) {
    Screen screen({.isOffscreen = true, .scale = 0.5f});
    BoxLook look = Paper();
    look.shadowDown = 30;
    look.shadowSize = 40;
    look.shadowOpacity = 0.5f;
    const Screen::Image image = Settle(screen, [&](Painter& painter) {
        painter.Box(1, {0, 0, 1080, 1920}, {.fill = {255, 255, 255}});
        painter.Box(2, {100, 200, 600, 400}, look);
    });
    EXPECT_EQ(image.width, 540);
    EXPECT_EQ(image.height, 960);
    EXPECT_EQ(image.At(200, 200), 0xfffaf0dc);                      // face
    EXPECT_EQ(image.At(200, 298), 0xffc8b48c);                      // lower edge
    EXPECT_EQ(image.At(500, 900), 0xffffffff);                      // page
    EXPECT_GT(image.At(51, 101) & 255, 220u);                       // outside the round corner
    EXPECT_LT(image.At(200, 303) & 255, image.At(200, 320) & 255);  // the shadow fades
    EXPECT_LT(image.At(200, 320) & 255, 255u);
}

TEST_F(ScreenTest, PageFillsWindowsOfTabletsAndLongPhones) {
    struct Case {
        Vec window;
        Vec units;
        Vec page;  // in pixels
    };
    Screen screen({.isOffscreen = true});
    for (const auto& [window, units, page] : {Case{{1536, 2048}, {1440, 1920}, {1536, 2048}},
                                              {{640, 960}, {1280, 1920}, {640, 960}},
                                              {{1080, 1920}, {1080, 1920}, {1080, 1920}},
                                              {{540, 1200}, {1080, 2400}, {540, 1200}},
                                              {{540, 1400}, {1080, 2520}, {540, 1260}},
                                              {{1600, 960}, {1440, 1920}, {720, 960}}}) {
        screen.Resize(window);
        EXPECT_EQ(screen.Size(), units);
        const Screen::Image image = screen.ReadPixels();
        EXPECT_EQ(image.width, page.x);
        EXPECT_EQ(image.height, page.y);
    }
}

TEST_F(ScreenTest, TexturesAreKeptWhileTheWindowIsResized) {
    int decoded = 0;
    const PicturePtr counted = LoadPicture({PictureSource{"counted", [&decoded] { return ++decoded, bird; }}});
    const Paint paint = [&](Painter& painter) {
        painter.Box(1, {0, 0, 1080, 2520}, {.fill = {20, 40, 60}});
        painter.Picture(2, {100, 100, 800, 400}, counted, {.radius = 30});
        painter.Text(3, {100, 600, 800, 300}, LayOutText("Hello", {.size = 90}, 800), {255, 200, 100});
    };
    Screen screen({.isOffscreen = true, .scale = 0.25f});
    Settle(screen, paint);
    const int decodedBefore = decoded;
    using Clock = std::chrono::steady_clock;
    Clock::duration longest{};
    for (const float step : {1.f, 2.f, 3.f, 4.f, 5.f}) {
        const Clock::time_point begin = Clock::now();
        screen.Resize({270 + 54 * step, 480 + 144 * step}, true);
        EXPECT_TRUE(Show(screen, paint));
        EXPECT_EQ(screen.LastFrame().drawnPixels, screen.ReadPixels().width * screen.ReadPixels().height);
        Show(screen, paint);
        longest = std::max(longest, Clock::now() - begin);
    }
    if (longest < std::chrono::milliseconds(100)) {  // otherwise the machine was too slow and a size seemed final
        EXPECT_EQ(decoded, decodedBefore);
    }
    // Afterwards, it looks like a window that was opened with this size.
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    const Screen::Image rested = Settle(screen, paint);
    Screen fresh({.isOffscreen = true, .size = {540, 1200}});
    EXPECT_EQ(rested.pixels, Settle(fresh, paint).pixels);
}

TEST_F(ScreenTest, UnchangedFrameIsNotRedrawn) {
    Screen screen({.isOffscreen = true, .scale = 0.25f});
    const Paint paint = [&](Painter& painter) {
        painter.Push({.opacity = 0.5f});
        painter.Box(1, {0, 0, 500, 500}, Paper());
        painter.Picture(2, {100, 100, 300, 300}, birdPicture, {.radius = 30});
        painter.Text(3, {0, 0, 500, 500}, LayOutText("Hello", {}, 500), {});
        painter.Pop();
    };
    Settle(screen, paint);
    EXPECT_FALSE(Show(screen, paint));
    EXPECT_EQ(screen.LastFrame().drawnPixels, 0);
}

TEST_F(ScreenTest, InvisibleChangesAreNotRedrawn) {
    const auto dot = [](float x, const Paint& cover) {
        return [x, cover](Painter& painter) {
            painter.Box(1, {0, 0, 1080, 1920}, {.fill = {20, 40, 60}});
            painter.Box(2, {x, 200, 200, 200}, {.fill = {255, 200, 100}, .radius = 100});
            cover(painter);
        };
    };
    const Paint blurredPage = [](Painter& painter) { painter.Backdrop(3, {0, 0, 1080, 1920}, 12); };
    const Paint card = [](Painter& painter) { painter.Box(3, {50, 50, 900, 900}, Paper()); };
    const Paint nothing = [](Painter&) {};
    for (const auto& [cover, step] : {std::pair{blurredPage, 50.f}, {card, 50.f}, {nothing, 0.4f}}) {
        SCOPED_TRACE(step);
        Screen screen({.isOffscreen = true, .scale = 0.5f});
        Settle(screen, dot(200, cover));
        EXPECT_FALSE(Show(screen, dot(200 + step, cover)));
        const Screen::Image uncovered = Settle(screen, dot(200 + step, nothing));
        Screen fresh({.isOffscreen = true, .scale = 0.5f});
        EXPECT_EQ(uncovered.pixels, Settle(fresh, dot(200 + step, nothing)).pixels);
    }
}

// Runs with both renderers. SDL provides a GPU renderer even on machines without a display.
struct EachRenderer : ScreenTest, testing::WithParamInterface<bool> {
    static ScreenOptions Options(bool hasGpu) {
        if (!hasGpu) return {.isOffscreen = true, .scale = 0.5f};
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        return {.window = SDL_CreateWindow("", 0, 0, 540, 960, 0)};
    }
};
#ifdef QUENVEL_SANITIZE  // the memory that GPU drivers keep would be reported as leaks
const auto eachRenderer = testing::Values(false);
#else
const auto eachRenderer = testing::Bool();
#endif
INSTANTIATE_TEST_SUITE_P(, EachRenderer, eachRenderer, [](const auto& info) { return info.param ? "Gpu" : "Cairo"; });

// After any change, the page must look as if the whole frame had been redrawn.
TEST_P(EachRenderer, ChangesLookLikeACompleteRedraw) {
    const auto ground = [](Painter& painter) { painter.Box(1, {0, 0, 1080, 1920}, {.fill = {20, 40, 60}}); };
    const auto words = [](Painter& painter, std::uint64_t id, float y, int letters = -1,
                          std::string_view text = "Some words that are shown") {
        painter.Text(id, {100, y, 600, 200}, LayOutText(text, {.size = 60, .line = 80}, 600), {255, 200, 100}, letters);
    };
    const auto window = [&](Painter& painter, float rise, float opacity) {
        painter.Push({.opacity = opacity, .offset = {0, rise}});
        BoxLook look = Paper();
        look.shadowSize = 40;
        look.shadowOpacity = 0.4f;
        painter.Box(50, {100, 500, 800, 600}, look);
        words(painter, 51, 600);
        painter.Box(52, {200, 900, 300, 100}, {.fill = {200, 0, 0, 120}, .radius = 50});
        painter.Pop();
    };
    const auto list = [&](Painter& painter, float scrolled) {
        painter.PushClip({100, 100, 800, 700}, 80);
        for (std::uint64_t i = 0; i < 5; ++i) {
            const float y = 100 + 240 * static_cast<float>(i) - scrolled;
            painter.Picture(60 + i, {100, y, 800, 220}, birdPicture, {.radius = 20});
        }
        painter.Pop();
    };
    const auto view = [&](Painter& painter, float left) {
        painter.PushClip({200, 200, 300, 300}, 0);
        painter.Picture(80, {left, 0, 1200, 600}, birdPicture, {});
        painter.Pop();
    };
    const auto sheet = [](Painter& painter) {
        painter.PushClip({0, 0, 1080, 1920}, 80);
        painter.Box(90, {0, 0, 1080, 1920}, {.fill = {60, 80, 100}});
        painter.Pop();
    };
    const auto turned = [&](Painter& painter, float turn, float scale) {
        painter.Push({.scaleX = scale, .scaleY = scale, .turn = turn, .pivot = {500, 600}});
        window(painter, 0, 1);
        painter.Picture(70, {300, 300, 400, 400}, moonPicture, {});
        painter.Pop();
    };
    std::vector<PicturePtr> birds;
    for (int i = 0; i < 15; ++i) birds.push_back(Svg(fmt::format("bird {}", i), bird));
    const auto turnedBirds = [&](Painter& painter, float turn) {
        painter.Push({.turn = turn, .pivot = {540, 960}});
        for (std::size_t i = 0; i < birds.size(); ++i) {
            const float size = 140 + 3.7f * static_cast<float>(i);  // textures are rounded to whole pixels
            const Vec corner{static_cast<float>(i % 5) * 200, 300 + static_cast<float>(i / 5) * 200};
            painter.Picture(100 + i, {corner.x, corner.y, size, size}, birds[i], {.radius = 20});
        }
        painter.Pop();
    };
    const PicturePtr sad = CombinePictures({moonPicture, Svg("blue", fmt::format(mouth, "blue"))});
    const PicturePtr happy = CombinePictures({moonPicture, Svg("red", fmt::format(mouth, "red"))});
    const PicturePtr missing = LoadPicture("no_such_face");
    const auto face = [&](Painter& painter, float strength) {
        painter.Picture(2, {100, 100, 600, 600}, sad,
                        {.effect = PictureEffect::CrossFade, .strength = strength, .other = happy});
    };
    struct Case {
        const char* name;
        Paint before;
        Paint after;
        int maxPixels = 540 * 960 - 1;
    };
    const std::vector<Case> cases{
        {"moved", [&](Painter& p) { words(p, 2, 100); }, [&](Painter& p) { words(p, 2, 130); }},
        {"more letters", [&](Painter& p) { words(p, 2, 100, 5); }, [&](Painter& p) { words(p, 2, 100, 17); }},
        {"other text", [&](Painter& p) { words(p, 2, 100); }, [&](Painter& p) { words(p, 2, 100, -1, "No"); }},
        {"gone", [&](Painter& p) { window(p, 0, 1); }, [](Painter&) {}},
        {"above instead of below",
         [&](Painter& p) {
             window(p, 0, 1), p.Box(3, {300, 300, 400, 400}, Paper());
         },
         [&](Painter& p) {
             p.Box(3, {300, 300, 400, 400}, Paper()), window(p, 0, 1);
         }},
        {"faded and risen", [&](Painter& p) { window(p, 64, 0.2f); }, [&](Painter& p) { window(p, 10, 0.7f); }},
        {"changed below a fading window",
         [&](Painter& p) {
             p.Box(3, {300, 300, 400, 400}, Paper()), window(p, 0, 0.5f);
         },
         [&](Painter& p) {
             p.Box(3, {300, 310, 400, 400}, Paper()), window(p, 0, 0.5f);
         }},
        {"fade within a fade",
         [&](Painter& p) { p.Push({.opacity = 0.8f}), window(p, 0, 0.5f), words(p, 9, 500), p.Pop(); },
         [&](Painter& p) { p.Push({.opacity = 0.8f}), window(p, 0, 0.6f), words(p, 9, 520), p.Pop(); }},
        {"fades over the middle of round corners", [&](Painter& p) { sheet(p), window(p, 0, 0.2f); },
         [&](Painter& p) { sheet(p), window(p, 0, 0.7f); }},
        {"scrolled under round corners", [&](Painter& p) { list(p, 0); }, [&](Painter& p) { list(p, 37); }},
        {"picture moved within a view", [&](Painter& p) { view(p, 0); }, [&](Painter& p) { view(p, -50); }},
        {"turned", [&](Painter& p) { turned(p, 10, 1); }, [&](Painter& p) { turned(p, 25, 1.2f); }},
        {"turned, of many sizes", [&](Painter& p) { turnedBirds(p, 3); }, [&](Painter& p) { turnedBirds(p, -4); }},
        {"small letters moved",
         [&](Painter& p) { p.Push({.scaleX = 0.3f, .scaleY = 0.3f}), words(p, 2, 100), p.Pop(); },
         [&](Painter& p) { p.Push({.scaleX = 0.3f, .scaleY = 0.3f}), words(p, 2, 137), p.Pop(); }},
        {"mirrored",
         [&](Painter& p) {
             p.Picture(2, {100, 100, 600, 300}, birdPicture, {});
         },
         [&](Painter& p) {
             p.Push({.scaleX = -1, .pivot = {400, 250}});
             p.Picture(2, {100, 100, 600, 300}, birdPicture, {});
             p.Pop();
         }},
        {"cross-faded",
         [&](Painter& p) {
             p.Picture(2, {100, 100, 600, 600}, moonPicture,
                       {.effect = PictureEffect::CrossFade, .strength = 0.1f, .other = birdPicture});
         },
         [&](Painter& p) {
             p.Picture(2, {100, 100, 600, 600}, moonPicture,
                       {.effect = PictureEffect::CrossFade, .strength = 0.6f, .other = birdPicture});
         }},
        {"changing its face", [&](Painter& p) { face(p, 0.1f); }, [&](Painter& p) { face(p, 0.6f); }, 300 * 40},
        {"without its face", [&](Painter& p) { face(p, 0.1f); },
         [&](Painter& p) {
             p.Picture(2, {100, 100, 600, 600}, missing,
                       {.effect = PictureEffect::CrossFade, .strength = 0.6f, .other = happy});
         }},
        {"window over a blurred page",
         [&](Painter& p) {
             list(p, 0), p.Backdrop(5, {0, 0, 1080, 1920}, 12), window(p, 60, 0.3f);
         },
         [&](Painter& p) {
             list(p, 0), p.Backdrop(5, {0, 0, 1080, 1920}, 12), window(p, 20, 0.8f);
         }},
    };
    for (const Case& changed : cases) {
        SCOPED_TRACE(changed.name);
        const Paint before = [&](Painter& painter) { ground(painter), changed.before(painter); };
        const Paint after = [&](Painter& painter) { ground(painter), changed.after(painter); };
        std::optional<Screen> screen;  // only one at a time, because texts and pictures have textures for the open one
        const auto open = [&screen](bool hasGpu) -> Screen& {
            screen.reset();
            return screen.emplace(Options(hasGpu));
        };
        const Screen::Image byCairo = Settle(open(false), after);
        const Screen::Image whole = Settle(open(GetParam()), after);
        EXPECT_LT(MeanDifference(whole, byCairo), 1);
        open(GetParam());
        const Screen::Image first = Settle(*screen, before);
        Show(*screen, after);
        EXPECT_LE(screen->LastFrame().drawnPixels, changed.maxPixels);
        const Screen::Image step = Settle(*screen, after);
        EXPECT_NE(first.pixels, step.pixels);
        // Stretched and rotated pictures may be rounded differently if only a part is redrawn.
        EXPECT_LE(LargestDifference(step, whole), 2);
    }
}

TEST_P(EachRenderer, EdgesOfARotatedPictureAreSmooth) {
    Screen screen(Options(GetParam()));
    const Screen::Image image = Settle(screen, [&](Painter& painter) {
        painter.Push({.turn = 3, .pivot = {540, 300}});
        painter.Picture(1, {90, 250, 900, 60}, birdPicture, {.view = {120, 10, 60, 4}});
        painter.Picture(2, {90, 500, 900, 200}, birdPicture, {.view = {120, 10, 60, 13}, .filledPart = 0.6f});
        painter.Pop();
    });
    // Each column of pixels crosses four edges. A smooth edge covers a pixel partly in most columns.
    constexpr int columns = 200;
    int partlyCovered = 0;
    for (int x = 60; x < 60 + columns; ++x)
        for (int y = 0; y < image.height; ++y) {
            const std::uint32_t blue = image.At(x, y) & 255;
            partlyCovered += blue > 0x08 && blue < 0x58;
        }
    EXPECT_GT(partlyCovered, 2.5 * columns);
}

// The renderer has its own textures for round corners, which may be dropped like any others when memory is short.
TEST_P(EachRenderer, RoundCornersSurviveDroppedTextures) {
    Screen screen(Options(GetParam()));
    const Paint rounded = [&](Painter& painter) {
        painter.Box(1, {0, 0, 1080, 1920}, {.fill = {20, 40, 60}});
        painter.Picture(2, {100, 100, 400, 400}, birdPicture, {.radius = 200});
    };
    const Screen::Image before = Settle(screen, rounded);
    EXPECT_EQ(before.At(60, 60), 0xff14283c);
    std::vector<PicturePtr> pages;
    for (int i = 0; i < 9; ++i) {
        pages.push_back(Svg(fmt::format("page {}", i), bird));
        Settle(screen, [&](Painter& painter) { painter.Picture(3, {0, 0, 1080, 1920}, pages.back(), {}); });
    }
    EXPECT_EQ(Settle(screen, rounded).pixels, before.pixels);
}

TEST_F(ScreenTest, BackdropShowsTheItemsBelowInItsFirstFrame) {
    const auto scene = [&](float x) {
        return [this, x](Painter& painter) {
            painter.Push({.opacity = 0.7f});
            painter.Box(1, {0, 0, 1080, 1920}, {.fill = {20, 40, 60}});
            painter.Picture(2, {x, 300, 600, 600}, moonPicture, {});
            painter.Pop();
        };
    };
    const Paint another = [&](Painter& painter) { scene(100)(painter), painter.Box(3, {50, 50, 900, 1000}, Paper()); };
    const Paint opened = [&](Painter& painter) {
        scene(300)(painter);
        painter.Push({.opacity = 0.9f});
        painter.Backdrop(4, {0, 0, 1080, 1920}, 12);
        painter.Box(5, {100, 1200, 800, 300}, Paper());
        painter.Pop();
    };
    Screen screen({.isOffscreen = true, .scale = 0.5f});
    Settle(screen, another);
    Show(screen, opened);
    Screen fresh({.isOffscreen = true, .scale = 0.5f});
    Settle(fresh, scene(300));
    Show(fresh, opened);
    EXPECT_LE(LargestDifference(screen.ReadPixels(), fresh.ReadPixels()), 2);
}

TEST_F(ScreenTest, BackdropDoesNotShowAClosedWindow) {
    const Paint scene = [&](Painter& painter) { painter.Box(1, {0, 0, 1080, 1920}, {.fill = {20, 40, 60}}); };
    const Paint leaving = [&](Painter& painter) {
        scene(painter);
        painter.Backdrop(2, {0, 0, 1080, 1920}, 12);
        painter.Box(3, {100, 300, 800, 1300}, Paper());
    };
    const auto over = [](const Paint& below) {
        return [&below](Painter& painter) { below(painter), painter.Backdrop(4, {0, 0, 1080, 1920}, 12); };
    };
    Screen screen({.isOffscreen = true, .scale = 0.5f});
    Settle(screen, leaving);
    Settle(screen, over(leaving));
    const Screen::Image alone = Settle(screen, over(scene));
    Screen fresh({.isOffscreen = true, .scale = 0.5f});
    EXPECT_LE(LargestDifference(alone, Settle(fresh, over(scene))), 2);
}

TEST_F(ScreenTest, BackdropDoesNotKeepAFadingPicture) {
    const auto opened = [](const PicturePtr& picture, const PictureLook& look) {
        return [&picture, look](Painter& painter) {
            painter.Picture(1, {0, 0, 1080, 1920}, picture, look);
            painter.Backdrop(2, {0, 0, 1080, 1920}, 12);
        };
    };
    Screen screen({.isOffscreen = true, .scale = 0.5f});
    Settle(screen, opened(birdPicture, {.effect = PictureEffect::CrossFade, .strength = 0.5f, .other = moonPicture}));
    const Screen::Image faded = Settle(screen, opened(moonPicture, {}));
    Screen fresh({.isOffscreen = true, .scale = 0.5f});
    EXPECT_LE(LargestDifference(faded, Settle(fresh, opened(moonPicture, {}))), 2);
}

TEST_F(ScreenTest, GroupFadesAsAWhole) {
    Screen screen({.isOffscreen = true, .scale = 0.5f});
    const Screen::Image image = Settle(screen, [](Painter& painter) {
        painter.Box(1, {0, 0, 1080, 1920}, {.fill = {0, 0, 0}});
        painter.Push({.opacity = 0.5f});
        painter.Box(2, {100, 100, 600, 600}, {.fill = {200, 0, 0}});
        painter.Box(3, {200, 200, 200, 200}, {.fill = {0, 0, 200}});
        painter.Pop();
    });
    EXPECT_NEAR(static_cast<int>(image.At(75, 75) >> 16 & 255), 100, 1);
    EXPECT_EQ(image.At(150, 150) >> 16 & 255, 0u);  // the red box does not show through the blue one
    EXPECT_NEAR(static_cast<int>(image.At(150, 150) & 255), 100, 1);
}

TEST_F(ScreenTest, ItemsScaledToZeroDoNotAffectOthers) {
    for (const float scale : {0.f, 0.004f}) {
        Screen screen({.isOffscreen = true, .scale = 0.5f});
        const Screen::Image image = Settle(screen, [scale](Painter& painter) {
            painter.Push({.scaleX = scale, .scaleY = scale, .turn = 10, .pivot = {100, 100}});
            painter.Box(1, {50, 50, 100, 100}, {.fill = {200, 0, 0}});
            painter.Pop();
            painter.Box(2, {200, 200, 100, 100}, {.fill = {0, 200, 0}, .radius = 20});
        });
        EXPECT_EQ(image.At(125, 125) >> 8 & 255, 200u);
    }
}

TEST_F(ScreenTest, PicturesAreFittedAndCropped) {
    struct Case {
        const char* name;
        PictureLook look;
        std::uint32_t left;  // at (110, 400), at the middle and at (690, 400) of a frame of 600 x 600 at (100, 100)
        std::uint32_t middle;
        std::uint32_t top;  // at (400, 110)
    };
    constexpr std::uint32_t ground = 0xff000000;
    constexpr std::uint32_t blue = 0xff204060;
    constexpr std::uint32_t orange = 0xffff8000;
    const std::vector<Case> cases{
        {"cover keeps the middle", {}, orange, blue, blue},
        {"cover keeps what is in focus", {.focus = {0, 0.5f}}, blue, orange, blue},
        {"contain leaves space", {.fit = PictureFit::Contain}, blue, blue, ground},
        {"part in view", {.view = {0, 0, 100, 100}}, blue, orange, blue},
        {"filled from the left", {.focus = {0, 0.5f}, .filledPart = 0.4f}, blue, ground, ground},
        {"filled from below", {.focus = {0, 0.5f}, .filledPart = 0.6f, .fillsUpwards = true}, blue, orange, ground},
        {"darkened",
         {.view = {0, 0, 100, 100}, .effect = PictureEffect::Darken, .strength = 1},
         ground,
         ground,
         ground},
        {"tinted", {.view = {0, 0, 100, 100}, .tint = {0, 255, 0}}, 0xff004000, 0xff008000, 0xff004000},
    };
    for (const auto& [fitted, turn] : [&cases] {
             std::vector<std::pair<Case, float>> turned;  // a full turn looks the same, but is drawn by other code
             for (const Case& one : cases) turned.insert(turned.end(), {{one, 0.f}, {one, 360.f}});
             return turned;
         }()) {
        SCOPED_TRACE(fmt::format("{}, turned by {}", fitted.name, turn));
        Screen screen({.isOffscreen = true, .scale = 0.5f});
        const Screen::Image image = Settle(screen, [&](Painter& painter) {
            painter.Push({.turn = turn, .pivot = {400, 400}});
            painter.Picture(1, {100, 100, 600, 600}, birdPicture, fitted.look);
            painter.Pop();
        });
        EXPECT_EQ(image.At(55, 200), fitted.left);
        EXPECT_EQ(image.At(200, 200), fitted.middle);
        EXPECT_EQ(image.At(200, 55), fitted.top);
        EXPECT_EQ(image.At(45, 200), ground);
    }
}

}  // namespace
}  // namespace Quenvel
