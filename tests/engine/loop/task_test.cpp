#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <future>
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/loop/jobs.h"

namespace Quenvel {
namespace {

class TaskTest : public testing::Test {
  public:
    FrameLoop loop;
    std::string log;

    void RunFor(double seconds) {
        for (double done = 0; done < seconds - 1e-9; done += 0.1) loop.Step(0.1);
    }
    Task<> Say(std::string text, double after) {
        co_await Seconds(after);
        log += text;
    }
    Task<int> Count(int to) {
        for (int i = 0; i < to; ++i) co_await NextFrame();
        co_return to;
    }
    Task<> Fail() {
        co_await NextFrame();
        throw std::runtime_error("on purpose");
    }
};

TEST_F(TaskTest, RunsImmediatelyUntilItsFirstWaitAndContinuesInTheLoop) {
    struct Steps {
        static Task<> Run(std::string& log) {
            log += "a";
            co_await NextFrame();
            log += "b";
            co_await RealSeconds(0.3);
            log += "c";
        }
    };
    const Task<> task = Steps::Run(log);
    EXPECT_EQ(log, "a");
    loop.Step(0.1);
    EXPECT_EQ(log, "ab");
    loop.Step(0.1);
    loop.Step(0.1);
    EXPECT_EQ(log, "ab");
    loop.Step(0.1);
    EXPECT_EQ(log, "abc");
    EXPECT_TRUE(task.IsDone());
}

TEST_F(TaskTest, DestroyedTaskCancelsTheTasksItAwaits) {
    struct Outer {
        static Task<> Run(TaskTest& test) {
            co_await test.Say("inner", 0.5);
            test.log += "outer";
        }
    };
    {
        const Task<> task = Outer::Run(*this);
        RunFor(0.3);
    }
    RunFor(1);
    EXPECT_EQ(log, "");
}

// Some compilers destroy the temporary twice.
TEST_F(TaskTest, TemporaryInAnAwaitedCallIsDestroyedOnce) {
    struct Use {
        struct Record {
            std::shared_ptr<int> held;
        };
        static Task<> Take(Record) { co_await NextFrame(); }
        static Task<> Run(std::shared_ptr<int> held) {
            co_await Until([held] { return true; });
            co_await Take({.held = held});
        }
    };
    const auto held = std::make_shared<int>();
    const std::array others{held, held, held};
    {
        const Task<> task = Use::Run(held);
        RunFor(0.3);
        EXPECT_TRUE(task.IsDone());
    }
    EXPECT_EQ(held.use_count(), 4);
}

TEST_F(TaskTest, TaskCanCancelItself) {
    struct SelfCancelling {
        static Task<> Run(Tasks& tasks, std::string& log) {
            co_await NextFrame();
            tasks.CancelAll();
            log += "still here";
            co_await NextFrame();
            log += "never";
        }
        static Task<> Around(Tasks& tasks, std::string& log) {
            co_await Run(tasks, log);
            log += "nor this";
        }
    };
    Tasks tasks;
    tasks.Run(SelfCancelling::Around(tasks, log));
    RunFor(1);
    EXPECT_EQ(log, "still here");
    EXPECT_FALSE(tasks.AreRunning());
}

TEST_F(TaskTest, ExceptionReachesTheAwaitingTask) {
    struct Guard {
        static Task<> Run(TaskTest& test) {
            try {
                co_await test.Fail();
            } catch (const std::runtime_error& error) {
                test.log += error.what();
            }
        }
    };
    const Task<> task = Guard::Run(*this);
    RunFor(0.2);
    EXPECT_EQ(log, "on purpose");
    Spawn(Fail());  // nobody awaits: logged
    RunFor(0.2);
}

TEST_F(TaskTest, AllWaitsForEveryTaskAndFirstOfForTheFirst) {
    struct Both {
        static Task<> Run(TaskTest& test) {
            std::vector<Task<int>> counts;
            counts.push_back(test.Count(3));
            counts.push_back(test.Count(1));
            const std::vector<int> results = co_await All(std::move(counts));
            test.log += std::to_string(results[0] * 10 + results[1]);
            const std::size_t first = co_await FirstOf(test.Say("slow", 0.5), test.Say("fast", 0.2));
            test.log += std::to_string(first);
        }
    };
    const Task<> task = Both::Run(*this);
    RunFor(2);
    EXPECT_EQ(log, "31fast1");
}

TEST_F(TaskTest, FirstValueIsKeptEvenIfItIsSetBeforeTheWait) {
    struct Ask {
        static Task<> Run(Promise<std::string> promise, std::string& log) {
            const std::string text = co_await promise;
            log += text;
        }
    };
    Promise<std::string> early;
    early.Set("early ");
    const Task<> first = Ask::Run(early, log);
    EXPECT_EQ(log, "early ");
    Promise<std::string> late;
    const Task<> second = Ask::Run(late, log);
    loop.Step(0.1);
    late.Set("late");
    late.Set("later");
    loop.Step(0.1);
    EXPECT_EQ(log, "early late");
}

TEST_F(TaskTest, GameTimeStopsWhilePaused) {
    const Task<> game = Say("game", 0.2);
    loop.SetPaused(true);
    RunFor(1);
    EXPECT_EQ(log, "");
    loop.SetPaused(false);
    RunFor(0.3);
    EXPECT_EQ(log, "game");
}

TEST_F(TaskTest, PostedFunctionsRunBeforeTasksAndEndOfFrameAfterDrawing) {
    struct End {
        static Task<> Run(std::string& log) {
            co_await NextFrame();
            log += "task ";
            co_await EndOfFrame();
            log += "end ";
        }
    };
    const Task<> task = End::Run(log);
    loop.During(Phase::Draw).Connect([this](double) { log += "draw "; });
    loop.During(Phase::Destruction).Connect([this](double) { log += "destruction "; });
    loop.Post([this] { log += "report "; });
    loop.Step(0.1);
    EXPECT_EQ(log, "report task draw end destruction ");
}

TEST_F(TaskTest, FrameContinuesAfterAFailedCallback) {
    loop.During(Phase::Motion).Connect([](double) { throw std::runtime_error("on purpose"); });
    loop.During(Phase::Draw).Connect([this](double) { log += "draw "; });
    loop.Step(0.1);
    loop.Step(0.1);
    EXPECT_EQ(log, "draw draw ");
}

TEST_F(TaskTest, WakingCanEndWhileOtherThreadsPost) {
    std::atomic<int> wakes = 0;
    std::atomic<bool> isPosting = true;
    std::thread other([&] {
        for (int i = 0; i < 200'000; ++i) loop.Post([] {});
        isPosting = false;
    });
    while (isPosting) {
        loop.SetWake([&wakes] { ++wakes; });
        loop.SetWake(nullptr);
    }
    other.join();
    loop.SetWake([&wakes] { wakes = -1; });
    loop.Post([] {});
    EXPECT_EQ(wakes, -1);
}

TEST_F(TaskTest, JobReturnsItsResultToTheGameThread) {
    struct Use {
        static Task<> Run(std::string& log) {
            const int sum = co_await RunJob<int>([] { return 3 + 4; });
            log += std::to_string(sum);
            try {
                co_await RunJob<int>([]() -> int { throw std::runtime_error("broken"); });
            } catch (const std::runtime_error& error) {
                log += error.what();
            }
        }
    };
    Jobs jobs;
    const Task<> task = Use::Run(log);
    for (int i = 0; i < 2; ++i) {
        jobs.WaitUntilIdle();
        loop.Step(0.1);
    }
    EXPECT_EQ(log, "7broken");
}

TEST_F(TaskTest, DestructorOfACaptureCanAddAnotherJob) {
    int ended = 0;
    const auto hold = [&ended] {
        return std::shared_ptr<void>(nullptr, [&ended](void*) {
            ++ended;
            Jobs::Get().Add([] {});
        });
    };
    {
        Jobs jobs(1);
        jobs.Add([held = hold()] {});
        jobs.WaitUntilIdle();
        EXPECT_EQ(ended, 1);
        std::atomic<bool> hasBegun = false;
        jobs.Add([&] {
            hasBegun = true;
            hasBegun.notify_all();
            while (!jobs.Closing().stop_requested()) std::this_thread::yield();
        });
        hasBegun.wait(false);
        jobs.Add([held = hold()] {});  // never runs because the game closes
    }
    EXPECT_EQ(ended, 2);
}

TEST_F(TaskTest, ParallelForRunsEachPartOnceEvenIfAllThreadsAreBusy) {
    const auto countParts = [] {
        std::vector<std::atomic<int>> done(500);
        Jobs::ParallelFor(500, [&done](int part) { ++done[static_cast<std::size_t>(part)]; });
        return std::ranges::count_if(done, [](const std::atomic<int>& times) { return times == 1; });
    };
    EXPECT_EQ(countParts(), 500) << "without any threads";
    Jobs jobs(2);
    EXPECT_EQ(countParts(), 500);
    std::atomic<bool> isBlocked = true;
    for (int i = 0; i < 3; ++i) jobs.Add([&isBlocked] { isBlocked.wait(true); });
    EXPECT_EQ(countParts(), 500) << "while all threads work on something else";
    isBlocked = false;
    isBlocked.notify_all();
    jobs.WaitUntilIdle();  // `isBlocked` must outlive the jobs
}

TEST_F(TaskTest, UrgentJobsDoNotWaitForSlowJobs) {
    Jobs jobs(3);
    for (const JobKind slow : {JobKind::UntrustedPicture, JobKind::Picture}) {
        std::atomic<bool> isBlocked = true;
        for (int i = 0; i < 5; ++i) jobs.Add([&isBlocked] { isBlocked.wait(true); }, slow);
        for (int urgent = 0; urgent < static_cast<int>(slow); ++urgent) {
            std::promise<void> done;
            jobs.Add([&done] { done.set_value(); }, static_cast<JobKind>(urgent));
            EXPECT_EQ(done.get_future().wait_for(std::chrono::seconds(30)), std::future_status::ready) << urgent;
        }
        isBlocked = false;
        isBlocked.notify_all();
        jobs.WaitUntilIdle();
    }
}

}  // namespace
}  // namespace Quenvel
