#include "engine/storage/device_settings.h"

#include <fstream>
#include <optional>

#include "engine/loop/frame_loop.h"
#include "engine/storage/files.h"
#include "tests/engine/storage/storage_test.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

class DeviceSettingsTest : public StorageTest {
  public:
    FrameLoop loop;
    const fs::path file = folder / "device" / "settings.db";
    std::optional<DeviceSettings> settings{file};

    void Restart() {
        settings.reset();
        settings.emplace(file);
    }
};

TEST_F(DeviceSettingsTest, ValuesKeepTheirType) {
    settings->Set("text", "ü 'quoted'");
    settings->Set("empty", "");
    settings->Set("int", -7);
    settings->Set("double", 1.0);
    settings->Set("gone", 1);
    loop.Step(0.1);
    settings->Remove("gone");
    Restart();
    EXPECT_EQ(settings->GetText("text"), "ü 'quoted'");
    EXPECT_EQ(settings->GetText("empty", "x"), "");
    EXPECT_EQ(settings->GetInt("int"), -7);
    EXPECT_EQ(settings->GetDouble("int"), -7);
    EXPECT_EQ(settings->GetDouble("double"), 1);
    EXPECT_EQ(settings->GetInt("text", 3), 3);
    EXPECT_EQ(settings->GetText("int", "x"), "x");
    EXPECT_FALSE(settings->Has("gone"));
    settings->RemoveAll();
    settings->Set("new", 1);
    Restart();
    EXPECT_FALSE(settings->Has("text"));
    EXPECT_TRUE(settings->Has("new"));
}

TEST_F(DeviceSettingsTest, KilledProcessLeavesAllFinishedFramesComplete) {
    settings.reset();
    for (int round = 0; round < 5; ++round) {
        KillWhileRunning([&](const std::function<void()>& confirm) {
            FrameLoop ownLoop;
            DeviceSettings own(file);
            for (;;) {
                own.Set("a", own.GetInt("a") + 1);
                own.Set("b", own.GetInt("b") + 1);
                ownLoop.Step(0.1);
                confirm();
            }
        });
        settings.emplace(file);
        EXPECT_GE(settings->GetInt("a"), confirmed);
        EXPECT_EQ(settings->GetInt("a"), settings->GetInt("b"));
        settings.reset();
    }
}

TEST_F(DeviceSettingsTest, DamagedFileIsRenamedAndReplaced) {
    settings->Set("a", 1);
    settings.reset();
    WriteFile(file, "this is no database, however long one looks at it");
    settings.emplace(file);
    EXPECT_FALSE(settings->Has("a"));
    settings->Set("b", 2);
    EXPECT_TRUE(settings->Flush());
    Restart();
    EXPECT_EQ(settings->GetInt("b"), 2);
    EXPECT_TRUE(fs::exists(file.string() + ".damaged-1"));
}

TEST_F(DeviceSettingsTest, FailedWriteIsRetried) {
    settings.reset();
    fs::remove_all(folder / "device");
    WriteFile(folder / "device", "in the way");
    settings.emplace(file);
    settings->Set("a", 1);
    EXPECT_FALSE(settings->Flush());
    EXPECT_EQ(settings->GetInt("a"), 1);
    fs::remove(folder / "device");
    loop.Step(0.1);
    Restart();
    EXPECT_EQ(settings->GetInt("a"), 1);
}

}  // namespace
}  // namespace Quenvel
