#pragma once

#include <map>
#include <memory>
#include <string>

#include "books/records/asset_files.h"
#include "content/bundles/pack.h"
#include "engine/audio/audio.h"
#include "engine/text/json.h"
#include "engine/text/type_name.h"

namespace Quenvel {

// An opened content bundle: records, and the pictures, texts and sounds that they name. What was taken from it stays
// usable when nobody holds the bundle any more; pictures are decoded when they are first drawn.
//     const std::shared_ptr<ChapterHero> hero = bundle->Load<ChapterHero>();
class AssetBundle {
  public:
    // On a worker thread. Throws when the pack is no bundle of this name.
    AssetBundle(std::string itsName, std::shared_ptr<const Pack> itsPack);

    const std::string name;

    // The bundle's record of this type, the same object each time. None when it has none that can be read.
    template <class T>
    std::shared_ptr<T> Load();
    // The clip of a sound bundle. None when it has none that can be read.
    Task<std::shared_ptr<const AudioClip>> LoadClip() const;

  private:
    class Files;

    std::shared_ptr<const Pack> pack;
    std::map<std::string, std::string> fileNames;  // by the names without ending
    std::map<std::string, TextAssetPtr> texts;
    json::object records;
    std::map<std::string, std::shared_ptr<void>> loaded;

    std::unique_ptr<AssetFiles> MakeFiles() const;
};
using AssetBundlePtr = std::shared_ptr<AssetBundle>;

template <class T>
std::shared_ptr<T> AssetBundle::Load() {
    const std::string& type = ShortTypeName<T>();
    std::shared_ptr<void>& known = loaded[type];
    const json::value* const record = records.if_contains(type);
    if (!known && record) {
        const std::unique_ptr<AssetFiles> files = MakeFiles();
        if (std::optional<T> read = TryFromJson<T>(*record, name)) known = std::make_shared<T>(std::move(*read));
    }
    return std::static_pointer_cast<T>(known);
}

}  // namespace Quenvel
