#pragma once

#include <algorithm>
#include <coroutine>
#include <cstddef>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/loop/frame_loop.h"

namespace Quenvel {

namespace Detail {

struct TaskPromiseBase {
    std::coroutine_handle<> handle;
    TaskPromiseBase* awaitedBy = nullptr;
    std::exception_ptr exception;
    bool running = false;
    bool abandoned = false;  // its task was destroyed while it ran; the coroutine is destroyed at its next wait

    // Runs the coroutine until its next wait. If it finishes instead, runs the coroutine that awaits it, and so on.
    static void Resume(TaskPromiseBase* promise) {
        while (promise) {
            promise->running = true;
            promise->handle.resume();
            promise->running = false;
            if (promise->abandoned) {
                promise->handle.destroy();
                return;
            }
            if (!promise->handle.done()) return;
            promise = promise->awaitedBy;
        }
    }

    struct Begin {
        TaskPromiseBase& promise;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const { Resume(&promise); }
        void await_resume() const noexcept {}
    };

    Begin initial_suspend() noexcept { return {*this}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() { exception = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskPromiseBase {
    std::optional<T> value;

    Task<T> get_return_object();
    template <class From>
    void return_value(From&& from) {
        value.emplace(std::forward<From>(from));
    }
    T Take() {
        if (exception) std::rethrow_exception(std::exchange(exception, nullptr));
        return std::move(*value);
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void Take() {
        if (exception) std::rethrow_exception(std::exchange(exception, nullptr));
    }
};

// Base of everything that a task can wait for. The object is part of the waiting coroutine and removes itself from the
// frame loop's list when that coroutine is destroyed.
class Wait : public FrameLoop::Waiting {
  public:
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        promise = &handle.promise();
        Enter();
    }

  protected:
    void Resume() override { TaskPromiseBase::Resume(promise); }
    virtual void Enter() { FrameLoop::Get().Add(*this); }

  private:
    TaskPromiseBase* promise = nullptr;
};

}  // namespace Detail

// A coroutine that waits without blocking the frame. It starts immediately and runs until its first wait; the frame
// loop resumes it later. Destroying a task cancels it, together with every task that it awaits.
//     Task<std::size_t> BooksService::CountWords(std::string address) {
//         const std::string text = co_await Download(std::move(address));
//         co_return text.size();
//     }
// Declare its parameters by value, and never use a lambda with captures as a coroutine: the coroutine may outlive both.
template <class T = void>
class [[nodiscard]] Task {
  public:
    using promise_type = Detail::TaskPromise<T>;

    Task() = default;
    explicit Task(promise_type* of) : promise(of) {}
    Task(Task&& other) noexcept : promise(std::exchange(other.promise, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        if (this != &other) {
            Cancel();
            promise = std::exchange(other.promise, nullptr);
        }
        return *this;
    }
    ~Task() { Cancel(); }

    bool IsDone() const { return !promise || (!promise->running && promise->handle.done()); }

    void Cancel() {
        if (promise_type* const cancelled = std::exchange(promise, nullptr)) {
            cancelled->awaitedBy = nullptr;
            if (cancelled->running)
                cancelled->abandoned = true;
            else
                cancelled->handle.destroy();
        }
    }

    // Returns the result of a finished task, or rethrows its exception.
    T Take() { return promise->Take(); }

    bool await_ready() const { return IsDone(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        promise->awaitedBy = &handle.promise();
    }
    T await_resume() { return promise->Take(); }

  private:
    promise_type* promise = nullptr;
};

template <class T>
Task<T> Detail::TaskPromise<T>::get_return_object() {
    handle = std::coroutine_handle<TaskPromise>::from_promise(*this);
    return Task<T>(this);
}
inline Task<void> Detail::TaskPromise<void>::get_return_object() {
    handle = std::coroutine_handle<TaskPromise>::from_promise(*this);
    return Task<void>(this);
}

// --- Waits -----------------------------------------------------------------------------------------------------------

class NextFrame : public Detail::Wait {
  public:
    NextFrame() : entered(FrameLoop::Get().FrameNumber()) {}
    bool await_ready() const { return false; }
    void await_resume() const {}

  protected:
    bool IsOver() override { return FrameLoop::Get().FrameNumber() > entered; }
    std::uint64_t entered;
};

// Waits until this frame is drawn. The task resumes before destroyed objects are deleted.
class EndOfFrame : public Detail::Wait {
  public:
    bool await_ready() const { return false; }
    void await_resume() const {}

  private:
    bool IsOver() override { return true; }
    void Enter() override { FrameLoop::Get().AddAtEndOfFrame(*this); }
};

// Waits in game time, which stops while the game is paused, and for at least one frame.
class Seconds : public NextFrame {
  public:
    explicit Seconds(double seconds) : until(FrameLoop::Get().Time() + seconds) {}

  private:
    bool IsOver() override { return NextFrame::IsOver() && FrameLoop::Get().Time() >= until - 1e-9; }
    double until;
};

class RealSeconds : public NextFrame {
  public:
    explicit RealSeconds(double seconds) : until(FrameLoop::Get().RealTime() + seconds) {}

  private:
    bool IsOver() override { return NextFrame::IsOver() && FrameLoop::Get().RealTime() >= until - 1e-9; }
    double until;
};

// Checks the condition immediately and then in every frame. Its exception is rethrown in the waiting task.
class Until : public Detail::Wait {
  public:
    explicit Until(std::function<bool()> holds) : condition(std::move(holds)) {}
    bool await_ready() { return IsOver(); }
    void await_resume() const {
        if (failure) std::rethrow_exception(failure);
    }

  private:
    bool IsOver() override {
        try {
            return condition();
        } catch (...) {
            failure = std::current_exception();
            return true;
        }
    }
    std::function<bool()> condition;
    std::exception_ptr failure;
};

// A value that a callback sets later. Copies share the value, so the callback may outlive the waiting task.
//     Promise<bool> watched;
//     ads.Show([watched](bool completed) { watched.Set(completed); });
//     if (co_await watched) …
template <class T>
class Promise {
  public:
    void Set(T value) const {
        if (!*shared) *shared = std::move(value);  // later values are ignored
    }
    bool IsSet() const { return shared->has_value(); }
    const T& Get() const { return **shared; }

    auto operator co_await() const {
        class WaitForValue : public Detail::Wait {
          public:
            explicit WaitForValue(std::shared_ptr<std::optional<T>> awaited) : value(std::move(awaited)) {}
            bool await_ready() const { return value->has_value(); }
            T await_resume() const { return **value; }

          private:
            bool IsOver() override { return value->has_value(); }
            std::shared_ptr<std::optional<T>> value;
        };
        return WaitForValue(shared);
    }

  private:
    std::shared_ptr<std::optional<T>> shared = std::make_shared<std::optional<T>>();
};

// --- Several tasks ---------------------------------------------------------------------------------------------------

// Waits for all the tasks, then rethrows the exception of the first one in the list that failed.
inline Task<> All(std::vector<Task<>> tasks) {
    co_await Until([&tasks] { return std::ranges::all_of(tasks, &Task<>::IsDone); });
    for (Task<>& task : tasks) task.Take();
}

template <class T>
Task<std::vector<T>> All(std::vector<Task<T>> tasks) {
    co_await Until([&tasks] { return std::ranges::all_of(tasks, &Task<T>::IsDone); });
    std::vector<T> results;
    for (Task<T>& task : tasks) results.push_back(task.Take());
    co_return results;
}

// Waits for the first task that finishes, cancels the others and returns the index of the finished one.
inline Task<std::size_t> FirstOf(std::vector<Task<>> tasks) {
    co_await Until([&tasks] { return std::ranges::any_of(tasks, &Task<>::IsDone); });
    const auto first = std::ranges::find_if(tasks, &Task<>::IsDone);
    first->Take();
    co_return static_cast<std::size_t>(first - tasks.begin());
}
inline Task<std::size_t> FirstOf(Task<> first, Task<> second) {
    std::vector<Task<>> tasks;
    tasks.push_back(std::move(first));
    tasks.push_back(std::move(second));
    return FirstOf(std::move(tasks));
}

// Runs a task that has no owner until it finishes or the loop is destroyed. Logs its exception.
void Spawn(Task<> task);

// Owns running tasks and cancels them when it is destroyed. Logs their exceptions.
class Tasks {
  public:
    void Run(Task<> task);
    void CancelAll();
    bool AreRunning() const;

  private:
    std::vector<Task<>> running;
};

}  // namespace Quenvel
