#pragma once

#include <boost/json/value.hpp>
#include <memory>
#include <string>

#include "engine/render/picture.h"

namespace Quenvel {

// A text file in a content bundle, such as a chapter's script. `name` is the file name without its extension.
struct TextAsset {
    std::string name;
    std::string text;
};
using TextAssetPtr = std::shared_ptr<const TextAsset>;

// Finds the files that records refer to by name. While an object of this class exists, records that are read on the
// same thread get their members of type `PicturePtr` and `TextAssetPtr` from it.
class AssetFiles {
  public:
    AssetFiles();
    virtual ~AssetFiles();
    AssetFiles(const AssetFiles&) = delete;
    AssetFiles& operator=(const AssetFiles&) = delete;

    // `names` is one picture, or several separated by spaces, which are drawn on top of each other. Throws if a file
    // doesn't exist.
    virtual PicturePtr FindPicture(const std::string& names) = 0;
    virtual TextAssetPtr FindText(const std::string& name) = 0;

  private:
    AssetFiles* const previous;
};

void ReadValue(const boost::json::value& from, PicturePtr& to);
void ReadValue(const boost::json::value& from, TextAssetPtr& to);
boost::json::value WriteValue(const PicturePtr& from);
boost::json::value WriteValue(const TextAssetPtr& from);

}  // namespace Quenvel
