#include "engine/storage/files.h"

#include <sched.h>
#include <sys/mount.h>

#include "engine/loop/jobs.h"
#include "engine/storage/file_cache.h"
#include "tests/engine/storage/storage_test.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

using FilesTest = StorageTest;

TEST_F(FilesTest, UntrustedNamesCannotLeaveTheFolder) {
    for (const char* const name : {"a.png", "ann/photo 1.png", "..a/.b", "ümlaut/…"})
        EXPECT_EQ(PathInside(folder, name), folder / name) << name;
    for (const std::string& name :
         {std::string(), std::string("."), std::string(".."), std::string("/etc/passwd"), std::string("a//b"),
          std::string("a/"), std::string("a/../../b"), std::string("./a"), std::string("a\\b"), std::string("a\0b", 3),
          std::string("a\nb"), std::string("\x7F")})
        EXPECT_EQ(PathInside(folder, name), std::nullopt) << name;
    EXPECT_FALSE(IsSafeFileName("a/b"));
}

TEST_F(FilesTest, MissingFileIsNulloptAndUnreadableFileThrows) {
    const std::string content(200'000, '\0');
    WriteFile(folder / "new/folder/file", "old");
    WriteFile(folder / "new/folder/file", content);
    EXPECT_EQ(ReadFile(folder / "new/folder/file"), content);
    EXPECT_EQ(ReadFile(folder / "nothing"), std::nullopt);
    EXPECT_EQ(ReadFile(folder / "new/folder/file/below"), std::nullopt);
    EXPECT_THROW(ReadFile(folder), std::exception);
    EXPECT_THROW(WriteFile(folder / "new", "a folder is there"), std::exception);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1) << "something half-written was left";
}

TEST_F(FilesTest, KilledWriterLeavesCompleteFiles) {
    for (int round = 0; round < 5; ++round) {
        KillWhileRunning([&](const std::function<void()>& confirm) {
            for (char letter = 'a';; letter = letter == 'z' ? 'a' : static_cast<char>(letter + 1)) {
                WriteFile(folder / "file", std::string(100'000, letter));
                confirm();
            }
        });
        const std::optional<std::string> content = ReadFile(folder / "file");
        ASSERT_TRUE(content);
        EXPECT_EQ(*content, std::string(100'000, content->front()));
    }
}

class FileCacheTest : public StorageTest {
  public:
    FrameLoop loop;
    std::optional<Jobs> jobs{std::in_place};
    std::optional<FileCache> cache{folder};
    int requests = 0;

    void Run() {
        for (int i = 0; i < 10; ++i) {
            jobs->WaitUntilIdle();
            loop.Step(0.1);
        }
    }
    Task<std::optional<std::string>> Respond(std::optional<std::string> content) {
        ++requests;
        co_await Seconds(0.3);
        if (content == "throw") throw std::runtime_error("no network");
        co_return content;
    }
    FileCache::Download Returning(std::optional<std::string> content) {
        return [this, content] { return Respond(content); };
    }
    template <class T>
    T Result(Task<T> task) {
        Run();
        return task.Take();
    }
    void MakeOld(const std::string& name, int hours) const {
        WriteFile(folder / name, "x");
        fs::last_write_time(folder / name, fs::file_time_type::clock::now() - std::chrono::hours(hours));
    }
};

TEST_F(FileCacheTest, SimultaneousRequestsShareOneDownload) {
    Task<std::optional<fs::path>> first = cache->Fetch("ann/photo", Returning("picture"));
    Task<std::optional<fs::path>> second = cache->Fetch("ann/photo", Returning("another"));
    loop.Step(0.1);
    first.Cancel();
    EXPECT_EQ(Result(std::move(second)), folder / "ann/photo");
    EXPECT_EQ(Result(cache->Fetch("ann/photo", Returning("third"))), folder / "ann/photo");
    EXPECT_EQ(requests, 1);
    EXPECT_EQ(Result(cache->Read("ann/photo")), "picture");
}

TEST_F(FileCacheTest, FailedDownloadKeepsTheOldFileAndCanBeRetried) {
    for (const std::optional<std::string>& failure :
         {std::optional<std::string>(), std::optional<std::string>("throw")}) {
        EXPECT_EQ(Result(cache->Fetch("text", Returning(failure))), std::nullopt);
        EXPECT_EQ(Result(cache->Fetch("text", Returning("old"))), folder / "text");
        EXPECT_EQ(Result(cache->Refresh("text", Returning(failure))), std::nullopt);
        EXPECT_EQ(Result(cache->Read("text")), "old");
        EXPECT_EQ(Result(cache->Refresh("text", Returning("new"))), folder / "text");
        EXPECT_EQ(Result(cache->Read("text")), "new");
        cache->Remove("text");
    }
}

TEST_F(FileCacheTest, RefusesNamesThatLeaveTheFolder) {
    EXPECT_EQ(Result(cache->Fetch("../out", Returning("x"))), std::nullopt);
    EXPECT_EQ(requests, 0);
    EXPECT_FALSE(Result(cache->Write("../out", "x")));
    cache->Remove("..");
    EXPECT_TRUE(fs::exists(folder));
}

TEST_F(FileCacheTest, PendingDownloadEndsWithTheCache) {
    Task<std::optional<fs::path>> waiting = cache->Fetch("a", Returning("x"));
    cache.reset();
    EXPECT_EQ(Result(std::move(waiting)), std::nullopt);
}

TEST_F(FileCacheTest, CleanUpRemovesOnlyUnusedFiles) {
    MakeOld("bundles/used", 200);
    MakeOld("bundles/unused", 200);
    MakeOld("bundles/young", 100);
    MakeOld("young.new-aB3dE5", 2);
    EXPECT_TRUE(cache->Find("bundles/used"));
    const Task<> cleaning = cache->CleanUp(std::chrono::hours(7 * 24));
    Run();
    EXPECT_TRUE(fs::exists(folder / "bundles/used"));
    EXPECT_TRUE(fs::exists(folder / "bundles/young"));
    EXPECT_FALSE(fs::exists(folder / "bundles/unused"));
    EXPECT_FALSE(fs::exists(folder / "young.new-aB3dE5"));
}

TEST_F(FileCacheTest, CleanUpCanOutliveTheCache) {
    MakeOld("unused", 200);
    const Task<> cleaning = cache->CleanUp(std::chrono::hours(7 * 24));
    cache.reset();
    Run();
    EXPECT_TRUE(cleaning.IsDone());
    EXPECT_FALSE(fs::exists(folder / "unused"));
}

TEST_F(FileCacheTest, FullCacheRemovesTheOldestFilesButNoneInUse) {
    cache.emplace(folder, 100'000);
    for (int i = 0; i < 10; ++i) MakeOld(fmt::format("old{}/photo", i), 10 - i);
    MakeOld("tomorrow", -24);  // the clock was ahead
    EXPECT_TRUE(cache->Find("old0/photo"));
    int kept = 0;
    const auto write = [&] { kept += Result(cache->Write(fmt::format("new{}/photo", kept), "x")); };
    for (int i = 0; i < 3; ++i) write();
    EXPECT_TRUE(fs::exists(folder / "old0/photo"));
    EXPECT_FALSE(fs::exists(folder / "old1")) << "the oldest go first";
    EXPECT_TRUE(fs::exists(folder / "old9/photo"));

    for (int i = 0; i < 20; ++i) write();
    EXPECT_EQ(kept, 11) << "many small files need space, too";
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 12);
    EXPECT_TRUE(fs::exists(folder / "old0/photo"));
}

TEST_F(FileCacheTest, RemovedFilesMakeSpaceInAFullCache) {
    cache.emplace(folder, 50'000);
    const auto write = [&](const char* name) {
        return Result(cache->Write(name, std::string(12'000, 'x'))) && cache->Find(name);
    };
    EXPECT_TRUE(write("a/1") && write("a/2"));
    EXPECT_FALSE(write("b/1")) << "all files are in use";
    cache->Remove("a");
    EXPECT_TRUE(write("b/1") && write("b/2"));
}

// Another process fills the cache, because only that process sees the small disk.
TEST_F(FileCacheTest, CacheLeavesHalfOfTheDiskFree) {
    cache.reset();
    jobs.reset();  // a lock that another thread holds during `fork` would stay locked in the child
    enum Outcome { HalfIsFree, IsTooFull, NotPermitted };
    const pid_t child = fork();
    if (child == 0) {
        if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
            mount("disk", folder.c_str(), "tmpfs", 0, "size=4m") != 0)
            _exit(NotPermitted);
        jobs.emplace();
        cache.emplace(folder / "cache");
        int written = 0;
        for (int i = 0; i < 60; ++i) written += Result(cache->Write(std::to_string(i), std::string(100'000, 'x')));
        const fs::space_info disk = fs::space(folder);
        _exit(written > 10 && disk.available >= disk.capacity / 2 ? HalfIsFree : IsTooFull);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (status == W_EXITCODE(NotPermitted, 0)) GTEST_SKIP() << "only root can create a disk";
    EXPECT_EQ(status, W_EXITCODE(HalfIsFree, 0));
}

TEST_F(FileCacheTest, KilledDownloadLeavesCompleteFiles) {
    cache.reset();
    jobs.reset();  // a lock that another thread holds during `fork` would stay locked in the child
    for (int round = 0; round < 3; ++round) {
        KillWhileRunning([&](const std::function<void()>& confirm) {
            FrameLoop ownLoop;
            Jobs ownJobs(2);
            FileCache own(folder);
            for (int i = 0;; ++i) {
                const Task<std::optional<fs::path>> task = own.Refresh(
                    std::to_string(i % 3), Returning(std::string(100'000, static_cast<char>('a' + i % 26))));
                while (!task.IsDone()) ownLoop.Step(0.3);
                confirm();
            }
        });
        for (const char* const name : {"0", "1", "2"}) {
            const std::optional<std::string> content = ReadFile(folder / name);
            ASSERT_TRUE(content);
            EXPECT_EQ(*content, std::string(100'000, content->front()));
        }
    }
}

}  // namespace
}  // namespace Quenvel
