#include "engine/loop/jobs.h"

#include <malloc.h>

#include <algorithm>

namespace Quenvel {

Jobs::Jobs(unsigned count) {
    // What all the threads free goes back to the system: large pieces at once, the rest from few heaps.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    mallopt(M_ARENA_MAX, 3);
    if (count == 0) count = std::clamp(std::thread::hardware_concurrency(), 3u, 9u) - 1;
    size = static_cast<int>(count);
    for (int i = 0; i < size; ++i) threads.emplace_back([this] { Work(); });
}

Jobs::~Jobs() {
    std::array<Queue, 3> dropped;
    {
        const std::lock_guard hold(lock);
        dropped.swap(waiting);
        closing.request_stop();
    }
    ++calls;
    calls.notify_all();
    for (std::thread& thread : threads) thread.join();
}

std::optional<JobKind> Jobs::Next() const {
    for (int kind = 0; kind < static_cast<int>(waiting.size()); ++kind) {
        const bool mayBegin = kind == 0 || drawing < std::max(size - kind, 1);
        if (mayBegin && !waiting[static_cast<std::size_t>(kind)].empty()) return static_cast<JobKind>(kind);
    }
    return std::nullopt;
}

void Jobs::Add(std::function<void()> job, JobKind kind) {
    {
        const std::lock_guard hold(lock);
        ++underWay;
        const bool isOneWoken = Next().has_value();  // each thread that takes a job wakes the next: waking takes long
        Waiting(kind).push_back(std::move(job));
        if (isOneWoken || !Next()) return;
    }
    WakeOne();
}

// Unlike a condition variable, this never waits for those that were woken before.
void Jobs::WakeOne() {
    ++calls;
    calls.notify_one();
}

void Jobs::Invite(int helpers, const std::function<void()>& work) {
    {
        const std::lock_guard hold(lock);
        helpers = std::min(helpers, size);
        underWay += helpers;
        for (int i = 0; i < helpers; ++i) Waiting(JobKind::Short).push_front(work);
    }
    WakeOne();
}

void Jobs::Share(int count, const std::function<void(int)>& part) {
    struct Progress {
        std::atomic<int> begun = 0;
        std::atomic<int> done = 0;
    };
    const auto progress = std::make_shared<Progress>();
    // A thread that comes when nothing is left touches none of the caller's things.
    const auto work = [count, &part, progress] {
        for (int i = progress->begun++; i < count; i = progress->begun++) {
            part(i);
            if (++progress->done == count) progress->done.notify_all();
        }
    };
    if (Jobs* const jobs = count > 1 ? Find() : nullptr) jobs->Invite(count - 1, work);
    work();
    for (int done = progress->done; done < count; done = progress->done) progress->done.wait(done);
}

void Jobs::End() {
    if (--underWay == 0) underWay.notify_all();
}

void Jobs::WaitUntilIdle() {
    for (int count = underWay; count > 0; count = underWay) underWay.wait(count);
}

void Jobs::Work() {
    std::unique_lock hold(lock);
    while (!closing.stop_requested()) {
        const std::optional<JobKind> kind = Next();
        if (!kind) {
            const int heard = calls;
            hold.unlock();
            calls.wait(heard);
            hold.lock();
            continue;
        }
        std::function<void()> job = std::move(Waiting(*kind).front());
        Waiting(*kind).pop_front();
        if (*kind != JobKind::Short) ++drawing;
        const bool isMore = Next().has_value();
        hold.unlock();
        if (isMore) WakeOne();
        job();
        job = nullptr;  // what it held may have more to do when it ends
        End();
        hold.lock();
        if (*kind != JobKind::Short) --drawing;
    }
}

}  // namespace Quenvel
