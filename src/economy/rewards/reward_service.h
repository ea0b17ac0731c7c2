#pragma once

#include <functional>
#include <string>

#include "core/services/game_services.h"
#include "userdata/sections/reward.h"

namespace Quenvel {

// Gives the player what was won, found or bought.
class RewardService : public GameService {
  public:
    // `done` is called once, when the player has seen it.
    void GrantReward(const Reward& reward, const std::string& source, const std::string& place,
                     std::function<void()> done);
};

}  // namespace Quenvel
