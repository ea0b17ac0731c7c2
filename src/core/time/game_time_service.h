#pragma once

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The clock for all rules of the game: the device's time, plus an offset that testers can set.
class GameTimeService : public GameService, public Current<GameTimeService> {
  public:
    // Returns the device's time if the service doesn't exist yet.
    static DateTime Now();
    // The clock runs on from this time until the program ends.
    void SetTesterTime(DateTime now);
    DateTime::Ticks TesterOffset() const { return offset; }

  private:
    DateTime::Ticks offset{0};
};

}  // namespace Quenvel
