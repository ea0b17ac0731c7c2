#pragma once

#include "app/game/startup/services_initializer.h"

namespace Quenvel {

// Leads from the first frame to the first screen: network, services in two stages, the session, the screen. Where
// something fails the player is told and may try that step again.
class Starter {
  public:
    explicit Starter(const std::vector<ServiceRow>& services = ServiceList()) : initializer(services) {}
    void Start();

  private:
    Task<> Run();
    static Task<> WaitForNetwork();
    Task<> Pass(Task<bool> (ServicesInitializer::*stage)());

    ServicesInitializer initializer;
    Tasks routine;
};

}  // namespace Quenvel
