#pragma once

#include "app/game/startup/services_initializer.h"
#include "core/game.h"

namespace Quenvel {

// Runs everything between the first frame and the first screen: waiting for the network, starting the services in two
// stages, beginning the session. If a step fails, the player is told and can retry it.
class Starter : public Singleton<Starter> {
  public:
    explicit Starter(const std::vector<ServiceRow>& services = ServiceList()) : initializer(services) {}
    void Start();

  private:
    Task<> Run();
    static Task<> WaitForNetwork();
    // Repeats the stage until it succeeds.
    Task<> CompleteStage(Task<bool> (ServicesInitializer::*stage)());

    ServicesInitializer initializer;
    Tasks routine;
};

}  // namespace Quenvel
