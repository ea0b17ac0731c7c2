#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

template <class T>
class Task;
class Tasks;

// The order of a frame. Each phase is a signal that carries the seconds since the last frame.
enum class Phase { Input, Reports, Tasks, Update, Motion, Layout, Draw, EndOfFrame, Destruction };

// One thread runs the game, frame after frame. `Step` drives everything by hand, so a test of a thirty-second wait
// takes no time.
class FrameLoop : public Current<FrameLoop> {
  public:
    FrameLoop();
    ~FrameLoop();

    void Step(double seconds);

    // Game time runs at `timeScale` and stands still while paused; real time always runs. Both start at 0.
    double Time() const { return time; }
    double RealTime() const { return realTime; }
    double timeScale = 1;
    double frameRate = 60;  // frames a second, for whoever steps the loop in real time

    // What the device's calendar shows. It follows the system until a test sets it; then it follows real time.
    DateTime Now() const;
    void SetNow(DateTime now);

    std::uint64_t FrameNumber() const { return frame; }
    Signal<double>& During(Phase phase) { return phases[static_cast<std::size_t>(phase)]; }

    // Hands work to the game's thread, from any thread: it runs in the next frame, before the tasks.
    void Post(std::function<void()> report);
    // Wakes a loop that sleeps between frames; called from any thread.
    std::function<void()> wake;

    // The phone puts the game aside, or another window has the keyboard.
    void SetPaused(bool isPaused);
    void SetFocused(bool isFocused);
    bool IsPaused() const { return paused; }
    bool IsFocused() const { return focused; }
    Signal<bool> PauseChanged;
    Signal<bool> FocusChanged;

    // Something that waits for a moment, as a link of a ring, so that it can leave at any time.
    class Waiting {
      public:
        Waiting() = default;
        Waiting(const Waiting&) = delete;
        Waiting& operator=(const Waiting&) = delete;
        virtual ~Waiting() { Leave(); }

        void Leave();

      protected:
        virtual bool IsOver() { return false; }
        virtual void Continue() {}

      private:
        friend class FrameLoop;
        void EnterBefore(Waiting& place);
        Waiting* previous = this;
        Waiting* next = this;
    };
    void Add(Waiting& waiting) { waiting.EnterBefore(waits); }
    void AddAtEndOfFrame(Waiting& waiting) { waiting.EnterBefore(endOfFrame); }

  private:
    friend void Spawn(Task<void> task);
    void RunReports();
    static bool RunWaits(Waiting& ring);

    Signal<double> phases[9];
    Waiting waits;
    Waiting endOfFrame;
    double time = 0;
    double realTime = 0;
    std::uint64_t frame = 0;
    bool paused = false;
    bool focused = true;
    bool calendarIsSet = false;
    DateTime calendarStart;
    std::mutex reportsLock;
    std::vector<std::function<void()>> reports;
    std::unique_ptr<Tasks> spawned;
};

}  // namespace Quenvel
