#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/render/picture.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The pictures that the loading window begins with. Each loading shows the next one.
class LoadingScreenService : public GameService {
  public:
    // None while the feature is off or its pictures are not there.
    PicturePtr GetCurrentLoadingScreen();

    // The picture in the player's language. Where there is none, one of the game's own takes its place.
    std::function<Task<PicturePtr>(std::string key)> loadLocalized;

  private:
    Task<bool> Start() override;
    Task<> LoadScreens();

    std::vector<PicturePtr> screens;
    Task<> loading;
    DateTime lastChange;
};

}  // namespace Quenvel
