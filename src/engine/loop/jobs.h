#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/loop/task.h"

namespace Quenvel {

// Work off the game's thread: reading, decoding, compressing. What a job touches belongs to it alone.
class Jobs : public Current<Jobs> {
  public:
    explicit Jobs(unsigned threads = 0);  // 0: as many as the machine has to spare
    ~Jobs();                              // waits for jobs that run; those that have not begun are dropped

    void Add(std::function<void()> job);
    // Calls `part` with each number below `count`, in any order and on any thread, and waits. The caller shares in the
    // work, so that it goes on even while all threads are busy, or where there are none.
    static void Share(int count, const std::function<void(int)>& part);

    // For whoever steps the loop by hand: waits, in real time, until nothing that was begun is still under way. Other
    // work outside the game's thread counts too, between `Begin` and `End`.
    void WaitUntilIdle();
    void Begin();
    void End();

  private:
    void Work();
    void Invite(int helpers, const std::function<void()>& work);
    std::mutex lock;
    std::condition_variable added;
    std::condition_variable ended;
    std::deque<std::function<void()>> waiting;
    int underWay = 0;
    bool closing = false;
    std::vector<std::thread> threads;
};

// Runs a function on a worker thread and gives its result; what it throws is thrown to who awaits.
//     Task<std::string> reading = RunJob<std::string>([path] { return ReadFile(path); });
//     const std::string text = co_await reading;
template <class T>
Task<T> RunJob(std::function<T()> work) {
    struct Result {
        std::optional<T> value;
        std::exception_ptr exception;
    };
    Answer<std::shared_ptr<Result>> answer;
    Jobs::Get().Add([work = std::move(work), answer] {
        auto result = std::make_shared<Result>();
        try {
            result->value.emplace(work());
        } catch (...) {
            result->exception = std::current_exception();
        }
        FrameLoop::Get().Post([answer, result] { answer.Set(result); });
    });
    const std::shared_ptr<Result> result = co_await answer;
    if (result->exception) std::rethrow_exception(result->exception);
    co_return std::move(*result->value);
}

}  // namespace Quenvel
