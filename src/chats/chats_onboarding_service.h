#pragma once

#include "core/services/game_services.h"

namespace Quenvel {

// Lets players from certain advertising campaigns start in the chats.
class ChatsOnboardingService : public GameService {
  public:
    static bool FeatureEnabled();
    // Called before a new player's onboarding. Waits for the attribution, up to the configured delay; if it comes too
    // late, this player doesn't start in the chats.
    static Task<> Initialize();
};

}  // namespace Quenvel
