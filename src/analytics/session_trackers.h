#pragma once

#include "engine/events/signal.h"
#include "engine/text/date_time.h"

// How long and how often the player plays, kept in the player's data.
namespace Quenvel {

class RetentionData;

// The seconds in front of the player, over all time. Each stretch counts when it ends.
class ForegroundTimeTracker : public Owner {
  public:
    explicit ForegroundTimeTracker(RetentionData& retention);

  private:
    void OnPauseChanged(bool paused);
    RetentionData& data;
    DateTime mark;
};

// A session goes on after a pause of less than five minutes, also one in which the game was closed.
class SessionTimeTracker : public Owner {
  public:
    explicit SessionTimeTracker(RetentionData& retention);
    void SetPaused(bool paused);

  private:
    void StartNewSession();
    void Resume();
    RetentionData& data;
};

// Once at each start: the login streak, the player's first day, and who came back after 1, 7 and 30 days.
void TrackRetention(RetentionData& retention);

}  // namespace Quenvel
