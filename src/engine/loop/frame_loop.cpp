#include "engine/loop/frame_loop.h"

#include <spdlog/spdlog.h>

#include <algorithm>

#include "engine/loop/task.h"

namespace Quenvel {

FrameLoop::FrameLoop() : spawned(std::make_unique<Tasks>()) {}
FrameLoop::~FrameLoop() = default;

void FrameLoop::Step(double seconds) {
    ++frame;
    realTime += seconds;
    now = calendarStart ? calendarStart->PlusSeconds(realTime) : DateTime::LocalNow();
    constexpr double maxDelta = 1;  // seconds: game time doesn't jump ahead after the device was suspended
    const double delta = paused ? 0 : std::min(seconds, maxDelta) * timeScale;
    time += delta;

    Run(Phase::Input, delta);
    RunPosted();
    Run(Phase::Reports, delta);
    // The end of one wait often ends another. Repeating the pass saves a frame for each of them.
    for (int pass = 0; pass < 100 && RunWaits(waits); ++pass) {
    }
    for (const Phase phase : {Phase::Update, Phase::Motion, Phase::Layout, Phase::Draw}) Run(phase, delta);
    RunWaits(endOfFrame);
    Run(Phase::EndOfFrame, delta);
    Run(Phase::Destruction, delta);
}

void FrameLoop::Run(Phase phase, double delta) {
    try {
        During(phase).Raise(delta);
    } catch (const std::exception& error) {
        spdlog::error("A callback of the frame failed: {}", error.what());
    }
}

void FrameLoop::SetNow(DateTime dateTime) {
    now = dateTime;
    calendarStart = dateTime.PlusSeconds(-realTime);
}

void FrameLoop::Post(std::function<void()> function) {
    const std::lock_guard lock(postedLock);
    posted.push_back(std::move(function));
    if (wake) wake();
}

void FrameLoop::SetWake(std::function<void()> function) {
    const std::lock_guard lock(postedLock);
    wake = std::move(function);
}

void FrameLoop::RunPosted() {
    std::vector<std::function<void()>> functions;
    {
        const std::lock_guard lock(postedLock);
        functions.swap(posted);
    }
    for (const std::function<void()>& function : functions) try {
            function();
        } catch (const std::exception& error) {
            spdlog::error("A posted function failed: {}", error.what());
        }
}

void FrameLoop::SetPaused(bool isPaused) {
    if (paused == isPaused) return;
    paused = isPaused;
    PauseChanged.Raise(paused);
}

void FrameLoop::SetFocused(bool isFocused) {
    if (focused == isFocused) return;
    focused = isFocused;
    FocusChanged.Raise(focused);
}

void FrameLoop::Waiting::Unlink() {
    previous->next = next;
    next->previous = previous;
    previous = next = this;
}

void FrameLoop::Waiting::InsertBefore(Waiting& place) {
    Unlink();
    previous = place.previous;
    next = &place;
    previous->next = this;
    place.previous = this;
}

// Resumes each task whose wait is over and returns true if there was one. A resumed task may end, destroy or add any
// other wait, so each iteration takes the first wait that remains.
bool FrameLoop::RunWaits(Waiting& ring) {
    Waiting remaining;
    if (ring.next != &ring) {
        remaining.InsertBefore(ring);
        ring.Unlink();  // `remaining` now holds all the nodes
    }
    bool hasResumed = false;
    while (remaining.next != &remaining) {
        Waiting& first = *remaining.next;
        if (first.IsOver()) {
            first.Unlink();
            hasResumed = true;
            first.Resume();
        } else {
            first.InsertBefore(ring);
        }
    }
    return hasResumed;
}

void Spawn(Task<> task) { FrameLoop::Get().spawned->Run(std::move(task)); }

namespace {
Task<> LogFailure(Task<> task) {
    try {
        co_await task;
    } catch (const std::exception& error) {
        spdlog::error("A task failed: {}", error.what());
    }
}
}  // namespace

void Tasks::Run(Task<> task) {
    std::erase_if(running, [](const Task<>& earlier) { return earlier.IsDone(); });
    Task<> guarded = LogFailure(std::move(task));
    if (!guarded.IsDone()) running.push_back(std::move(guarded));
}

void Tasks::CancelAll() {
    const std::vector<Task<>> cancelled = std::move(running);
    running.clear();
}

bool Tasks::AreRunning() const { return !std::ranges::all_of(running, &Task<>::IsDone); }

}  // namespace Quenvel
