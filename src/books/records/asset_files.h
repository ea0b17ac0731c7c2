#pragma once

#include <boost/json/value.hpp>
#include <memory>
#include <string>

#include "engine/render/picture.h"

namespace Quenvel {

// A text file of a content bundle: a chapter's script. It is named like its file, without ending.
struct TextAsset {
    std::string name;
    std::string text;
};
using TextAssetPtr = std::shared_ptr<const TextAsset>;

// Where the pictures and texts are that a record names. Records read on this thread while the object lives take their
// members of type PicturePtr and TextAssetPtr from it.
class AssetFiles {
  public:
    AssetFiles();
    virtual ~AssetFiles();
    AssetFiles(const AssetFiles&) = delete;
    AssetFiles& operator=(const AssetFiles&) = delete;

    // One name, or several with blanks between them that are laid over each other. Throws when there is no such file.
    virtual PicturePtr FindPicture(const std::string& names) = 0;
    virtual TextAssetPtr FindText(const std::string& name) = 0;

  private:
    AssetFiles* const outer;
};

void ReadValue(const boost::json::value& from, PicturePtr& to);
void ReadValue(const boost::json::value& from, TextAssetPtr& to);
boost::json::value WriteValue(const PicturePtr& from);
boost::json::value WriteValue(const TextAssetPtr& from);

}  // namespace Quenvel
