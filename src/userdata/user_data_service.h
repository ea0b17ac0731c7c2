#pragma once

#include <memory>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Loads the data of the signed-in player. A failed start writes nothing and can be retried.
class UserDataService : public GameService, public Current<UserDataService> {
  public:
    UserData* Data() const { return data.get(); }

  private:
    Task<bool> Start() override;
    void Dispose() override { data.reset(); }

    std::unique_ptr<UserData> data;
};

}  // namespace Quenvel
