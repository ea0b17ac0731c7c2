#include "engine/loop/shared.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Quenvel {
namespace {

class SharedTest : public testing::Test {
  protected:
    FrameLoop loop;
    std::optional<Shared<std::string, int>> loads{std::in_place};
    int begun = 0;
    int ended = 0;
    bool throws = false;

    Task<int> Load(int frames) {
        const int number = ++begun;
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        ++ended;
        if (throws) throw std::runtime_error("no");
        co_return number;
    }
    Task<int> Join(int frames = 3) {
        return loads->Join("a", [this, frames] { return Load(frames); });
    }
    Task<int> AskTwice() {
        const int before = co_await Join();
        co_return before * 10 + co_await Join();
    }
    void Run() {
        for (int i = 0; i < 10; ++i) loop.Step(0.1);
    }
};

TEST_F(SharedTest, WorkContinuesWhileAnyCallerWaits) {
    const struct {
        const char* name;
        bool firstCancels, secondCancels, isKept, doesEnd;
    } cases[] = {{"both wait", false, false, false, true},
                 {"the first cancels", true, false, false, true},
                 {"the second cancels", false, true, false, true},
                 {"both cancel", true, true, false, false},
                 {"both cancel, but the owner keeps it", true, true, true, true}};
    for (const auto& [name, firstCancels, secondCancels, isKept, doesEnd] : cases) {
        SCOPED_TRACE(name);
        begun = ended = 0;
        Task<int> first = Join();
        Task<int> second = Join();
        if (isKept) loads->Keep("a");
        loop.Step(0.1);
        EXPECT_TRUE(loads->IsInFlight("a"));
        if (firstCancels) first.Cancel();
        if (secondCancels) second.Cancel();
        EXPECT_EQ(loads->IsInFlight("a"), doesEnd);
        Run();
        EXPECT_EQ(begun, 1);
        EXPECT_EQ(ended, doesEnd);
        EXPECT_FALSE(loads->IsInFlight("a"));
        if (!firstCancels) {
            EXPECT_EQ(first.Take(), 1);
        }
        if (!secondCancels) {
            EXPECT_EQ(second.Take(), 1);
        }
    }
}

TEST_F(SharedTest, EveryCallerGetsTheException) {
    throws = true;
    Task<int> tasks[] = {Join(), Join()};
    Run();
    for (Task<int>& task : tasks) EXPECT_THROW(task.Take(), std::runtime_error);
    throws = false;
    Task<int> next = Join();
    Run();
    EXPECT_EQ(next.Take(), 2);
}

TEST_F(SharedTest, FinishedWorkStartsAgainForTheNextCall) {
    EXPECT_EQ(Join(0).Take(), 1) << "it ends at once";
    Task<int> tasks[] = {AskTwice(), AskTwice()};
    Run();
    for (Task<int>& task : tasks) EXPECT_EQ(task.Take(), 23);
}

TEST_F(SharedTest, WaitingCallerGetsDefaultValueWhenTheOwnerIsDestroyed) {
    Task<int> waiting = Join();
    loads->Keep("a");
    loop.Step(0.1);
    loads.reset();
    Run();
    EXPECT_EQ(ended, 0);
    EXPECT_EQ(waiting.Take(), 0);
}

}  // namespace
}  // namespace Quenvel
