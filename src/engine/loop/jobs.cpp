#include "engine/loop/jobs.h"

#include <malloc.h>

#include <algorithm>

namespace Quenvel {

Jobs::Jobs(unsigned count) {
    // Return freed memory to the system: large blocks immediately, and the rest from a small number of heaps.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    mallopt(M_ARENA_MAX, 3);
    if (count == 0) count = std::clamp(std::thread::hardware_concurrency(), 3u, 9u) - 1;
    threadCount = static_cast<int>(count);
    for (int i = 0; i < threadCount; ++i) threads.emplace_back([this] { Work(); });
}

Jobs::~Jobs() {
    std::array<Queue, 3> dropped;
    {
        const std::lock_guard hold(lock);
        dropped.swap(waiting);
        closing.request_stop();
    }
    ++wakeCount;
    wakeCount.notify_all();
    for (std::thread& thread : threads) thread.join();
}

std::optional<JobKind> Jobs::Next() const {
    for (int kind = 0; kind < static_cast<int>(waiting.size()); ++kind) {
        const bool canStart = kind == 0 || pictureThreads < std::max(threadCount - kind, 1);
        if (canStart && !waiting[static_cast<std::size_t>(kind)].empty()) return static_cast<JobKind>(kind);
    }
    return std::nullopt;
}

void Jobs::Add(std::function<void()> job, JobKind kind) {
    {
        const std::lock_guard hold(lock);
        ++unfinished;
        // Waking a thread is slow. If a job was waiting already, the thread that takes that job wakes the next one.
        const bool isThreadWaking = Next().has_value();
        Waiting(kind).push_back(std::move(job));
        if (isThreadWaking || !Next()) return;
    }
    WakeOne();
}

// Unlike notifying a condition variable, this never has to wait for threads that were woken earlier.
void Jobs::WakeOne() {
    ++wakeCount;
    wakeCount.notify_one();
}

void Jobs::AddHelpers(int count, const std::function<void()>& work) {
    {
        const std::lock_guard hold(lock);
        count = std::min(count, threadCount);
        unfinished += count;
        for (int i = 0; i < count; ++i) Waiting(JobKind::Short).push_front(work);
    }
    WakeOne();
}

void Jobs::ParallelFor(int count, const std::function<void(int)>& part) {
    struct Progress {
        std::atomic<int> begun = 0;
        std::atomic<int> done = 0;
    };
    const auto progress = std::make_shared<Progress>();
    // A thread that starts after the last part was taken must not use `part`: the caller may have returned.
    const auto work = [count, &part, progress] {
        for (int i = progress->begun++; i < count; i = progress->begun++) {
            part(i);
            if (++progress->done == count) progress->done.notify_all();
        }
    };
    if (Jobs* const jobs = count > 1 ? Find() : nullptr) jobs->AddHelpers(count - 1, work);
    work();
    for (int done = progress->done; done < count; done = progress->done) progress->done.wait(done);
}

void Jobs::End() {
    if (--unfinished == 0) unfinished.notify_all();
}

void Jobs::WaitUntilIdle() {
    for (int count = unfinished; count > 0; count = unfinished) unfinished.wait(count);
}

void Jobs::Work() {
    std::unique_lock hold(lock);
    while (!closing.stop_requested()) {
        const std::optional<JobKind> kind = Next();
        if (!kind) {
            const int seenCount = wakeCount;
            hold.unlock();
            wakeCount.wait(seenCount);
            hold.lock();
            continue;
        }
        std::function<void()> job = std::move(Waiting(*kind).front());
        Waiting(*kind).pop_front();
        if (*kind != JobKind::Short) ++pictureThreads;
        const bool isMore = Next().has_value();
        hold.unlock();
        if (isMore) WakeOne();
        job();
        job = nullptr;  // destroy the captures before `End`: their destructors may add jobs
        End();
        hold.lock();
        if (*kind != JobKind::Short) --pictureThreads;
    }
}

}  // namespace Quenvel
