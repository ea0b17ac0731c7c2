#pragma once

#include <string>

#include "content/web_pictures.h"
#include "core/network/file_image_utils.h"
#include "core/services/game_services.h"
#include "engine/text/strings.h"

namespace Quenvel {

// Pictures by their addresses, downloaded once in each run of the game.
class SpriteCachedLoadingService : public GameService {
  public:
    // None when it can't be had.
    static Task<PicturePtr> LoadSprite(const std::string& address) { return LoadKept(folder, Md5(address), address); }

  private:
    static constexpr const char* folder = "CachedData";
    Task<bool> Start() override {
        FileImageUtils::Remove(folder);
        co_return true;
    }
};

}  // namespace Quenvel
