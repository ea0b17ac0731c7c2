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

// The most urgent first. Jobs of each kind leave a thread free for the kinds before it, so that saving never waits for
// pictures, and the game's own pictures never for those of strangers.
enum class JobKind { Short, Picture, UntrustedPicture };

// Work off the game's thread: reading, decoding, compressing. What a job touches belongs to it alone.
class Jobs : public Current<Jobs> {
  public:
    explicit Jobs(unsigned threads = 0);  // 0: as many as the machine has to spare
    ~Jobs();                              // waits for jobs that run; those that have not begun are dropped

    void Add(std::function<void()> job, JobKind kind = JobKind::Short);
    // Calls `part` with each number below `count`, in any order and on any thread, and waits. The caller shares in the
    // work, so that it goes on even while all threads are busy, or where there are none.
    static void Share(int count, const std::function<void(int)>& part);

    // For whoever steps the loop by hand: waits, in real time, until nothing that was begun is still under way. Other
    // work outside the game's thread counts too, between `Begin` and `End`.
    void WaitUntilIdle();
    void Begin() { ++underWay; }
    void End();

    // Tells jobs that may take long that nobody needs them any more.
    std::stop_token Closing() const { return closing.get_token(); }

  private:
    using Queue = std::deque<std::function<void()>>;
    void Work();
    void WakeOne();
    void Invite(int helpers, const std::function<void()>& work);
    std::optional<JobKind> Next() const;  // what a free thread may begin
    Queue& Waiting(JobKind kind) { return waiting[static_cast<std::size_t>(kind)]; }
    std::mutex lock;
    std::atomic<int> calls = 0;  // threads without work wait for another one
    std::array<Queue, 3> waiting;
    std::atomic<int> underWay = 0;
    int drawing = 0;  // threads that do so
    std::stop_source closing;
    int size = 0;
    std::vector<std::thread> threads;
};

// Runs a function on a worker thread and gives its result; an exception reaches the task that awaits it.
//     const std::string text = co_await RunJob<std::string>([path] { return ReadFile(path); });
template <class T>
Task<T> RunJob(std::function<T()> work, JobKind kind = JobKind::Short) {
    struct Result {
        std::optional<T> value;
        std::exception_ptr exception;
    };
    Answer<std::shared_ptr<Result>> answer;
    std::function<void()> job = [work = std::move(work), answer] {
        auto result = std::make_shared<Result>();
        try {
            result->value.emplace(work());
        } catch (...) {
            result->exception = std::current_exception();
        }
        FrameLoop::Get().Post([answer, result] { answer.Set(result); });
    };
    Jobs::Get().Add(std::move(job), kind);
    const std::shared_ptr<Result> result = co_await answer;
    if (result->exception) std::rethrow_exception(result->exception);
    co_return std::move(*result->value);
}

}  // namespace Quenvel
