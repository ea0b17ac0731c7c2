#pragma once

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"

// How long and how often the player plays, kept in the player's data.
namespace Quenvel {

class RetentionData;

// Counts all seconds that the game has spent in the foreground. Each period is added when it ends.
class ForegroundTimeTracker : public Owner, public Singleton<ForegroundTimeTracker> {
  public:
    explicit ForegroundTimeTracker(RetentionData& retention);

  private:
    void OnPauseChanged(bool paused);
    RetentionData& data;
    DateTime periodStart;
};

// Counts the sessions and their lengths, and reports players who return after 1, 7 or 30 days. A pause of less than
// five minutes doesn't end a session, even if the game was closed.
class SessionTimeTracker : public Owner, public Singleton<SessionTimeTracker> {
  public:
    explicit SessionTimeTracker(RetentionData& retention);
    void SetPaused(bool paused);

  private:
    void StartNewSession();
    void Resume();
    RetentionData& data;
};

}  // namespace Quenvel
