#include "engine/render/picture.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/loop/jobs.h"
#include "engine/render/screen.h"
#include "tests/engine/logged.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

struct PictureTest : testing::Test {
    PictureTest() : folder(fs::temp_directory_path() / ("quenvel_pictures_" + std::to_string(getpid()))) {
        fs::create_directories(folder);
    }
    ~PictureTest() override {
        SetPixelCacheFolder("");
        fs::remove_all(folder);
    }

    // Returns a picture with its own color for each number. Counts in `reads` how often it is read.
    static PicturePtr Plain(int number, int* reads = nullptr) {
        return LoadPicture({PictureSource{fmt::format("plain {}", number), [number, reads] {
                                              if (reads) ++*reads;
                                              return fmt::format(
                                                  R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10">)"
                                                  R"(<rect width="10" height="10" fill="#0000{:02x}"/></svg>)",
                                                  number);
                                          }}});
    }

    // Shows a picture on the whole screen and returns the color in the middle.
    static std::uint32_t Show(const PicturePtr& picture) {
        FrameLoop loop;
        Jobs jobs(2);
        Screen screen({.isOffscreen = true, .scale = 0.5f});
        for (int i = 0; i < 4; ++i) {
            screen.BeginFrame().Picture(1, {0, 0, 1080, 1920}, picture, {});
            screen.EndFrame();
            jobs.WaitUntilIdle();
            loop.Step(0.016);
        }
        return screen.ReadPixels().At(270, 480);
    }

    fs::path folder;
};

TEST_F(PictureTest, MissingPictureIsLoggedOnce) {
    std::ofstream(folder / "broken.png") << "no picture at all";
    std::ofstream(folder / "empty.svg") << R"(<svg xmlns="http://www.w3.org/2000/svg" width="0" height="0"/>)";
    AddPictureFolder(folder);
    const PicturePtr broken = LoadPicture("broken");
    const PicturePtr empty = LoadPicture("empty");
    const PicturePtr missing = LoadPicture("no_such_picture");
    const std::string log = Logged([&] {
        EXPECT_EQ(Show(broken), 0xff000000);
        EXPECT_EQ(Show(empty), 0xff000000);
        EXPECT_EQ(Show(missing), 0xff000000);
    });
    EXPECT_TRUE(broken->HasFailed());
    EXPECT_TRUE(empty->HasFailed());
    EXPECT_TRUE(missing->HasFailed());
    EXPECT_FALSE(missing->IsReady());
    EXPECT_EQ(std::ranges::count(log, '\n'), 3) << log;
    EXPECT_NE(log.find("broken.png"), std::string::npos);
    EXPECT_NE(log.find("no_such_picture"), std::string::npos);
}

TEST_F(PictureTest, CachedPictureIsReadOnlyOnce) {
    SetPixelCacheFolder(folder);
    int reads = 0;
    EXPECT_EQ(Show(Plain(7, &reads)), 0xff000007);
    EXPECT_EQ(Show(Plain(7, &reads)), 0xff000007);
    EXPECT_EQ(reads, 1);

    // A damaged file is treated like a missing one.
    const auto damage = [&](const std::function<void(const fs::path&)>& change) {
        for (const auto& file : fs::directory_iterator(folder)) change(file.path());
        const int before = reads;
        EXPECT_EQ(Show(Plain(7, &reads)), 0xff000007);
        EXPECT_EQ(reads, before + 1);
    };
    damage([](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); });
    damage([](const fs::path& file) { std::ofstream(file) << "something else"; });
    damage([](const fs::path& file) {
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(5000) << "one wrong spot";
    });
}

TEST_F(PictureTest, CacheKeepsToItsSizeLimit) {
    constexpr std::uintmax_t one = 960 * 960 * 4;  // bytes of a square that covers the screen
    SetPixelCacheFolder(folder, 4 * one);
    for (int i = 0; i < 7; ++i) Show(Plain(i));
    std::uintmax_t used = 0;
    for (const auto& file : fs::directory_iterator(folder)) used += fs::file_size(file);
    EXPECT_LE(used, 4 * one);
    EXPECT_GE(used, 2 * one);
    int reads = 0;
    Show(Plain(6, &reads));
    EXPECT_EQ(reads, 0);  // the last one stays
}

TEST_F(PictureTest, CacheSurvivesAKillDuringWriting) {
    for (int round = 0; round < 5; ++round) {
        const pid_t child = fork();
        if (child == 0) {
            SetPixelCacheFolder(folder);
            for (int i = 0;; ++i) Show(Plain(i % 15));
        }
        usleep(60000 + static_cast<useconds_t>(round) * 17000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }
    SetPixelCacheFolder(folder);
    for (int i = 0; i < 15; ++i) ASSERT_EQ(Show(Plain(i)), 0xff000000u + static_cast<unsigned>(i));
}

}  // namespace
}  // namespace Quenvel
