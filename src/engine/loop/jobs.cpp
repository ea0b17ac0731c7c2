#include "engine/loop/jobs.h"

#include <malloc.h>

#include <algorithm>

namespace Quenvel {

Jobs::Jobs(unsigned count) {
    // What all the threads free goes back to the system: large pieces at once, the rest from few heaps.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    mallopt(M_ARENA_MAX, 2);
    if (count == 0) count = std::clamp(std::thread::hardware_concurrency(), 3u, 9u) - 1;
    for (unsigned i = 0; i < count; ++i) threads.emplace_back([this] { Work(); });
}

Jobs::~Jobs() {
    {
        const std::lock_guard hold(lock);
        closing = true;
        waiting.clear();
    }
    changed.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void Jobs::Add(std::function<void()> job) {
    {
        const std::lock_guard hold(lock);
        ++underWay;
        waiting.push_back(std::move(job));
    }
    changed.notify_all();
}

void Jobs::Begin() {
    const std::lock_guard hold(lock);
    ++underWay;
}

void Jobs::End() {
    {
        const std::lock_guard hold(lock);
        --underWay;
    }
    changed.notify_all();
}

void Jobs::WaitUntilIdle() {
    std::unique_lock hold(lock);
    changed.wait(hold, [this] { return underWay == 0; });
}

void Jobs::Work() {
    std::unique_lock hold(lock);
    for (;;) {
        changed.wait(hold, [this] { return closing || !waiting.empty(); });
        if (closing) return;
        const std::function<void()> job = std::move(waiting.front());
        waiting.pop_front();
        hold.unlock();
        job();
        End();
        hold.lock();
    }
}

}  // namespace Quenvel
