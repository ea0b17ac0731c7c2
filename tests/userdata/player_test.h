#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

#include "core/game.h"
#include "core/services/game_services.h"
#include "engine/loop/jobs.h"
#include "engine/storage/device_settings.h"
#include "platform/local_platform.h"
#include "source_folder.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

// Runs everything that the player's data needs, with files in a temporary folder.
class PlayerTest : public testing::Test {
  protected:
    struct Process {
        explicit Process(const std::filesystem::path& folder) : folders(folder) {}

        Folders folders;
        FrameLoop loop;
        Jobs jobs{2};
        Http http;
        DeviceSettings settings{folders.device / "settings.db"};
        LocalPlatform platform{folders};
        Game game{std::filesystem::path(QUENVEL_SOURCE_DIR) / "content"};
    };

    PlayerTest() {
        std::string pattern = (std::filesystem::temp_directory_path() / "quenvel-player-XXXXXX").string();
        folder = mkdtemp(pattern.data());
        process.emplace(folder);
    }
    ~PlayerTest() override {
        process.reset();
        std::filesystem::remove_all(folder);
    }

    void Step(int frames = 1) {
        for (; frames > 0; --frames) {
            process->jobs.WaitUntilIdle();
            process->loop.Step(0.01);
        }
    }
    template <class T>
    T Finish(Task<T> task) {
        for (int frames = 0; frames < 1000 && !task.IsDone(); ++frames) Step();
        return task.Take();
    }

    // Signs the player in and loads the data. After a failure, call it again to retry.
    bool Start() {
        if (!CloudPlatformService::Find()) {
            GameServices::Add<CloudPlatformService>();
            GameServices::Add<UserDataService>();
        }
        return Finish(CloudPlatformService::Get().EnsureStarted()) && Finish(UserDataService::Get().EnsureStarted());
    }
    void Close() { process.reset(); }
    bool Restart() {
        Close();
        process.emplace(folder);
        return Start();
    }
    bool Reinstall() {
        Close();
        std::filesystem::remove_all(folder / "device");
        return Restart();
    }

    static UserData& Data() { return UserData::Get(); }
    static json::value Read(const CloudNode& node) { return node.Read().value_or(nullptr); }
    static CloudNode Node(std::string_view section) {
        return CloudPlatformService::Player().Child("userdata").Child(section);
    }

    std::filesystem::path folder;
    std::optional<Process> process;
};

}  // namespace Quenvel
