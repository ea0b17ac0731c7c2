#pragma once

#include <map>
#include <string>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/render/picture.h"

namespace Quenvel {

// Loads translated variants of pictures that contain text. The text with the key "IMG_" and the picture's name is the
// variant's file name on the content server. Variants are downloaded once and kept on the device.
class ImageLocalizationService : public GameService, public Current<ImageLocalizationService> {
  public:
    // Returns nullptr in English and if there is no variant: the original picture is then used.
    Task<PicturePtr> GetImageAsync(std::string key);
    // The same, but also works in English and with the feature switched off.
    Task<PicturePtr> LoadImage(std::string key);

  private:
    Task<bool> Start() override;
    Task<PicturePtr> Load(std::string key, bool allowsEnglish);

    // Files that the server doesn't have, by language and text key. After a change of the name or of the configured
    // folder, the file is requested again.
    std::map<std::string, std::map<std::string, std::string>> missing;
};

}  // namespace Quenvel
