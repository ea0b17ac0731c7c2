#pragma once

#include "core/services/game_services.h"

namespace Quenvel {

// Players whom certain advertisements brought begin with the chats.
class ChatsOnboardingService : public GameService {
  public:
    static bool FeatureEnabled();
    // Waits a while for the news of who advertised the game, before a player's first questionnaire.
    static Task<> Initialize();
};

}  // namespace Quenvel
