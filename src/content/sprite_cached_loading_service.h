#pragma once

#include <string>

#include "content/downloads.h"
#include "content/file_image_utils.h"
#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/text/strings.h"

namespace Quenvel {

// Downloads pictures by URL and caches them until the game is restarted.
class SpriteCachedLoadingService : public GameService, public Current<SpriteCachedLoadingService> {
  public:
    // Returns nullptr on failure.
    static Task<PicturePtr> LoadSprite(const std::string& address) {
        return LoadCachedPicture(folder, Md5(address), address);
    }

  private:
    static constexpr const char* folder = "CachedData";
    Task<bool> Start() override {
        FileImageUtils::Remove(folder);
        co_return true;
    }
};

}  // namespace Quenvel
