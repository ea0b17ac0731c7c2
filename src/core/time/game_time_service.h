#pragma once

#include "core/services/game_services.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The clock of every rule of the game: the device's calendar, which testers may move.
class GameTimeService : public GameService {
  public:
    // Also answers before there is a service.
    static DateTime Now();
    // The clock goes on from there until the program ends.
    void SetTesterTime(DateTime now);
    DateTime::Ticks TesterOffset() const { return offset; }

  private:
    DateTime::Ticks offset{0};
};

}  // namespace Quenvel
