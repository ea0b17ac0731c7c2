#pragma once

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// Gives the player a free ticket every hour while they have fewer than three, also for the hours during which the game
// was closed. Created once per run.
class FreeTicketsTracker : public Owner, public Singleton<FreeTicketsTracker> {
  public:
    FreeTicketsTracker();

    bool IsRunning() const { return timer.IsConnected(); }
    DateTime NextTicketTime() const;
    Signal<> TimerStarted;

  private:
    void Update();
    void Start();
    void Stop();
    void GrantTickets(int minTickets);

    Connection timer;
};

}  // namespace Quenvel
