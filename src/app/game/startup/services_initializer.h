#pragma once

#include <string>
#include <vector>

#include "app/game/services.h"

namespace Quenvel {

// Creates and starts the services in two stages. Each stage returns whether it succeeded. After a failure it can be run
// again, and then creates and starts only the services that are missing.
class ServicesInitializer {
  public:
    explicit ServicesInitializer(const std::vector<ServiceRow>& list = ServiceList()) : rows(list) {}

    Task<bool> StartFirstStage();
    Task<bool> StartSecondStage();

  private:
    Task<bool> MakeServices();
    Task<bool> StartServices();
    // Returns the result of `work`, or false if it throws. After 30 seconds, reports the services that haven't started.
    static Task<bool> RunStage(std::string name, Task<bool> work);

    const std::vector<ServiceRow>& rows;
    std::vector<GameService*> services;  // created so far, in the order of `rows`
};

}  // namespace Quenvel
