#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <functional>

namespace Quenvel {

// Gives each test its own temporary folder and a way to kill a process while it writes.
class StorageTest : public testing::Test {
  public:
    StorageTest() {
        std::string name = (std::filesystem::temp_directory_path() / "quenvel-test-XXXXXX").string();
        folder = mkdtemp(name.data());
    }
    ~StorageTest() override { std::filesystem::remove_all(folder); }

    // Runs an endless writer in another process and kills it soon after it has confirmed 20 writes. Adds the number of
    // confirmed writes to `confirmed`.
    void KillWhileRunning(const std::function<void(const std::function<void()>& confirm)>& writer) {
        void* const shared =
            mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        ASSERT_NE(shared, MAP_FAILED);
        auto& count = *new (shared) std::atomic<int>(0);
        const pid_t child = fork();
        if (child == 0) {
            try {
                writer([&count] { ++count; });
            } catch (...) {
            }
            _exit(1);
        }
        for (int waited = 0; count < 20 && waited < 10'000; ++waited) usleep(1000);
        usleep(static_cast<useconds_t>(777 * (confirmed % 7)));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status)) << "the writer failed by itself";
        EXPECT_GE(count, 20);
        confirmed += count;
        munmap(shared, sizeof(std::atomic<int>));
    }

    std::filesystem::path folder;
    int confirmed = 0;
};

}  // namespace Quenvel
