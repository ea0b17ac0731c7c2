#pragma once

#include <string>
#include <vector>

#include "app/game/services.h"

namespace Quenvel {

// Makes and starts the services in two stages. Each yields whether the game can go on, and may be run again: it then
// makes and starts what is missing.
class ServicesInitializer {
  public:
    explicit ServicesInitializer(const std::vector<ServiceRow>& list = ServiceList()) : rows(list) {}

    Task<bool> StartFirstStage();
    Task<bool> StartSecondStage();

  private:
    Task<bool> MakeServices();
    Task<bool> StartServices();
    // Yields what the work yields, and false for what it throws. Says after 30 seconds who is late.
    static Task<bool> RunStage(std::string name, Task<bool> work);

    const std::vector<ServiceRow>& rows;
    std::vector<GameService*> leaders;  // of the second stage
};

}  // namespace Quenvel
