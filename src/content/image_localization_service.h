#pragma once

#include <map>
#include <string>

#include "core/services/game_services.h"
#include "engine/render/picture.h"

namespace Quenvel {

// Pictures with words in them, in the player's language. The text "IMG_" and the picture's name says what its variant
// is called on the content server; it is downloaded once and stays on the device.
class ImageLocalizationService : public GameService {
  public:
    // None in English, and where there is no variant: the picture itself stays.
    Task<PicturePtr> GetImageAsync(std::string key);
    // In English, too, and when the feature is off.
    Task<PicturePtr> LoadImage(std::string key);

  private:
    Task<bool> Start() override;
    Task<PicturePtr> Load(std::string key, bool isForEveryone);

    // What the server hasn't: names by language and text. One is asked for again when the text has changed.
    std::map<std::string, std::map<std::string, std::string>> missing;
};

}  // namespace Quenvel
