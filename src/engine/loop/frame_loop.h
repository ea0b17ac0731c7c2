#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

template <class T>
class Task;
class Tasks;

// The phases of a frame, in order. Each phase is a signal; its argument is the game time since the last frame, in
// seconds. `Reports` is for callbacks about changed data. Posted functions run before it, and tasks resume after it.
enum class Phase { Input, Reports, Update, Motion, Layout, Draw, EndOfFrame, Destruction };

// Runs the game frame by frame, on one thread. Tests call `Step` themselves, so waiting for thirty seconds takes no
// time.
class FrameLoop : public Current<FrameLoop> {
  public:
    FrameLoop();
    ~FrameLoop();

    // Runs one frame. Logs the exceptions of callbacks, so that the game goes on.
    void Step(double seconds);

    // Seconds since the start. Game time is scaled by `timeScale` and stops while the game is paused; real time never
    // stops.
    double Time() const { return time; }
    double RealTime() const { return realTime; }
    double timeScale = 1;
    double frameRate = 60;  // frames per second when the loop runs in real time

    // The local date and time at the start of the frame, so that no day ends in the middle of a function. They come
    // from the system until a test calls `SetNow`, and then advance with real time.
    DateTime Now() const { return now; }
    void SetNow(DateTime dateTime);

    std::uint64_t FrameNumber() const { return frame; }
    Signal<double>& During(Phase phase) { return phases[static_cast<std::size_t>(phase)]; }

    // Runs a function on the game thread in the next frame, before tasks are resumed. Can be called from any thread.
    void Post(std::function<void()> function);
    // `Post` calls this function, on any thread, to wake a loop that sleeps between frames.
    void SetWake(std::function<void()> function);

    // The game is paused while it is in the background, and not focused while another window has the keyboard.
    void SetPaused(bool isPaused);
    void SetFocused(bool isFocused);
    bool IsPaused() const { return paused; }
    bool IsFocused() const { return focused; }
    Signal<bool> PauseChanged;
    Signal<bool> FocusChanged;

    // A node in a circular linked list of waits, so that a wait can remove itself at any time.
    class Waiting {
      public:
        Waiting() = default;
        Waiting(const Waiting&) = delete;
        Waiting& operator=(const Waiting&) = delete;
        virtual ~Waiting() { Unlink(); }

        void Unlink();

      protected:
        virtual bool IsOver() { return false; }
        virtual void Resume() {}

      private:
        friend class FrameLoop;
        void InsertBefore(Waiting& place);
        Waiting* previous = this;
        Waiting* next = this;
    };
    void Add(Waiting& waiting) { waiting.InsertBefore(waits); }
    void AddAtEndOfFrame(Waiting& waiting) { waiting.InsertBefore(endOfFrame); }

  private:
    friend void Spawn(Task<void> task);
    void Run(Phase phase, double delta);
    void RunPosted();
    static bool RunWaits(Waiting& ring);

    Signal<double> phases[static_cast<std::size_t>(Phase::Destruction) + 1];
    Waiting waits;
    Waiting endOfFrame;
    double time = 0;
    double realTime = 0;
    std::uint64_t frame = 0;
    bool paused = false;
    bool focused = true;
    DateTime now = DateTime::LocalNow();
    std::optional<DateTime> calendarStart;  // set by `SetNow`
    std::mutex postedLock;
    std::vector<std::function<void()>> posted;
    std::function<void()> wake;
    std::unique_ptr<Tasks> spawned;
};

}  // namespace Quenvel
