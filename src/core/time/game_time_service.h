#pragma once

#include <optional>

#include "core/services/game_services.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The clock of every rule of the game: the device's calendar, which testers may move.
class GameTimeService : public GameService {
  public:
    // A tester's clock begins at the given moment, at every start.
    explicit GameTimeService(std::optional<DateTime> testerTime = {}) : startTime(testerTime) {}

    // Also answers before the service has started.
    static DateTime Now();
    void SetTesterTime(DateTime now);
    DateTime::Ticks TesterOffset() const { return offset; }

  private:
    Task<bool> Start() override;

    std::optional<DateTime> startTime;
    DateTime::Ticks offset{0};
};

}  // namespace Quenvel
