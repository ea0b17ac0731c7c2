#pragma once

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// Lets players from certain advertising campaigns start in the chats.
class ChatsOnboardingService : public GameService, public Current<ChatsOnboardingService> {
  public:
    static bool FeatureEnabled();
    // Called before a new player's onboarding. Waits for the attribution, up to the configured delay, and notes in the
    // player's data if it came too late.
    static Task<> Initialize();
};

}  // namespace Quenvel
