#pragma once

#include <array>
#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

#include "engine/loop/task.h"

namespace Quenvel {

// The kinds of jobs, starting with the most urgent one. Each kind leaves a thread free for the kinds before it, so that
// saving never waits for pictures, and the game's own pictures never wait for untrusted ones.
enum class JobKind { Short, Picture, UntrustedPicture };

// Worker threads for reading, decoding and compressing. A job must not share data with other threads.
class Jobs : public Current<Jobs> {
  public:
    explicit Jobs(unsigned threads = 0);  // 0: depends on the number of cores
    ~Jobs();                              // waits for running jobs and drops those that haven't started

    void Add(std::function<void()> job, JobKind kind = JobKind::Short);
    // Calls `part` with each number from 0 to `count` - 1, in any order and on any thread, and waits for all the calls.
    // The calling thread does part of the work, so this works even if all worker threads are busy or there are none.
    static void ParallelFor(int count, const std::function<void(int)>& part);

    // Blocks until no job is waiting or running, for callers that step the loop themselves. Work on other threads
    // counts as a job from `Begin` to `End`.
    void WaitUntilIdle();
    void Begin() { ++unfinished; }
    void End();

    // Long jobs check this token to stop early when the game closes.
    std::stop_token Closing() const { return closing.get_token(); }

  private:
    using Queue = std::deque<std::function<void()>>;
    void Work();
    void WakeOne();
    void AddHelpers(int count, const std::function<void()>& work);
    std::optional<JobKind> Next() const;  // the kind of job that a free thread should take, if any
    Queue& Waiting(JobKind kind) { return waiting[static_cast<std::size_t>(kind)]; }
    std::mutex lock;
    std::atomic<int> wakeCount = 0;  // idle threads wait for it to change
    std::array<Queue, 3> waiting;
    std::atomic<int> unfinished = 0;  // waiting and running jobs
    int pictureThreads = 0;           // threads that run a job of a picture kind
    std::stop_source closing;
    int threadCount = 0;  // not `threads.size()`, because the first thread may run before the others are added
    std::vector<std::thread> threads;
};

// Runs a function on a worker thread and returns its result. Its exception is rethrown in the task that awaits it.
//     const std::string text = co_await RunJob<std::string>([path] { return ReadFile(path); });
template <class T>
Task<T> RunJob(std::function<T()> work, JobKind kind = JobKind::Short) {
    struct Result {
        std::optional<T> value;
        std::exception_ptr exception;
    };
    Promise<std::shared_ptr<Result>> promise;
    std::function<void()> job = [work = std::move(work), promise] {
        auto result = std::make_shared<Result>();
        try {
            result->value.emplace(work());
        } catch (...) {
            result->exception = std::current_exception();
        }
        FrameLoop::Get().Post([promise, result] { promise.Set(result); });
    };
    Jobs::Get().Add(std::move(job), kind);
    const std::shared_ptr<Result> result = co_await promise;
    if (result->exception) std::rethrow_exception(result->exception);
    co_return std::move(*result->value);
}

}  // namespace Quenvel
