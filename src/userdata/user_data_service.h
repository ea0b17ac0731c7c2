#pragma once

#include <memory>

#include "core/services/game_services.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Loads the player's data once the player is signed in. A start that failed may be tried again; nothing is written
// then.
class UserDataService : public GameService {
  public:
    UserData* Data() const { return data.get(); }

  private:
    Task<bool> Start() override;
    void Dispose() override { data.reset(); }

    std::unique_ptr<UserData> data;
};

}  // namespace Quenvel
