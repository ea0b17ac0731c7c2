#pragma once

#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// A player who runs out of tickets gets one for each hour, up to three, also while the game is closed. One per run.
class FreeTicketsTracker : public Owner {
  public:
    FreeTicketsTracker();

    bool IsRunning() const { return timer.IsConnected(); }
    DateTime NextTicketTime() const;
    Signal<> TimerStarted;

  private:
    void Follow();
    void Start();
    void Stop();
    void PayHours(int atLeast);

    Connection timer;
};

}  // namespace Quenvel
