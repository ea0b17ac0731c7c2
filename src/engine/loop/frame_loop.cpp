#include "engine/loop/frame_loop.h"

#include <spdlog/spdlog.h>

#include <algorithm>

#include "engine/loop/task.h"

namespace Quenvel {

FrameLoop::FrameLoop() : spawned(std::make_unique<Tasks>()) {}
FrameLoop::~FrameLoop() { spawned.reset(); }

void FrameLoop::Step(double seconds) {
    ++frame;
    realTime += seconds;
    constexpr double longest = 1;  // where the whole machine stood still, the game did too
    const double delta = paused ? 0 : std::min(seconds, longest) * timeScale;
    time += delta;

    During(Phase::Input).Raise(delta);
    RunReports();
    During(Phase::Reports).Raise(delta);
    // One wait's end often lets another end: a start of many steps needs no frame for each.
    for (int pass = 0; pass < 100 && RunWaits(waits); ++pass) {
    }
    for (const Phase phase : {Phase::Tasks, Phase::Update, Phase::Motion, Phase::Layout, Phase::Draw})
        During(phase).Raise(delta);
    RunWaits(endOfFrame);
    During(Phase::EndOfFrame).Raise(delta);
    During(Phase::Destruction).Raise(delta);
}

DateTime FrameLoop::Now() const { return calendarIsSet ? calendarStart.PlusSeconds(realTime) : DateTime::LocalNow(); }

void FrameLoop::SetNow(DateTime now) {
    calendarIsSet = true;
    calendarStart = now.PlusSeconds(-realTime);
}

void FrameLoop::Post(std::function<void()> report) {
    {
        const std::lock_guard lock(reportsLock);
        reports.push_back(std::move(report));
    }
    if (wake) wake();
}

void FrameLoop::RunReports() {
    std::vector<std::function<void()>> arrived;
    {
        const std::lock_guard lock(reportsLock);
        arrived.swap(reports);
    }
    for (const std::function<void()>& report : arrived) try {
            report();
        } catch (const std::exception& error) {
            spdlog::error("A report from outside failed: {}", error.what());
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

void FrameLoop::Waiting::Leave() {
    previous->next = next;
    next->previous = previous;
    previous = next = this;
}

void FrameLoop::Waiting::EnterBefore(Waiting& place) {
    Leave();
    previous = place.previous;
    next = &place;
    previous->next = this;
    place.previous = this;
}

// A task that goes on may end, destroy or add any wait, so each round looks at the first one left. Tells whether any
// went on.
bool FrameLoop::RunWaits(Waiting& ring) {
    Waiting left;
    if (ring.next != &ring) {
        left.EnterBefore(ring);
        ring.Leave();  // the ring's links now hang on `left`
    }
    bool wentOn = false;
    while (left.next != &left) {
        Waiting& first = *left.next;
        if (first.IsOver()) {
            first.Leave();
            wentOn = true;
            first.Continue();
        } else {
            first.EnterBefore(ring);
        }
    }
    return wentOn;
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
