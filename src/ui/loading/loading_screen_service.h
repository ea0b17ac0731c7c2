#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/render/picture.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The pictures that the loading window starts with. Each loading window shows the next one.
class LoadingScreenService : public GameService, public Current<LoadingScreenService> {
  public:
    // Returns nullptr if the feature is off or its pictures aren't loaded.
    PicturePtr GetCurrentLoadingScreen();

    // Loads the picture in the player's language. If it returns nullptr, the picture that ships with the game is
    // used.
    std::function<Task<PicturePtr>(std::string key)> loadLocalized;

  private:
    Task<bool> Start() override;
    Task<> LoadScreens();

    std::vector<PicturePtr> screens;
    Task<> loading;
    DateTime lastChange;
};

}  // namespace Quenvel
