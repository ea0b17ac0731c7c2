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

// An open content bundle: records, and the pictures, texts and sounds that they refer to. Everything that was loaded
// from it remains valid after the bundle is destroyed. Pictures are decoded when they are first drawn.
//     const std::shared_ptr<ChapterHero> hero = bundle->Load<ChapterHero>();
class AssetBundle {
  public:
    // Takes long, so call it on a worker thread. Throws if the pack isn't a valid bundle with this name.
    AssetBundle(std::string bundleName, std::shared_ptr<const Pack> bundlePack);

    const std::string name;

    // Returns the bundle's record of this type, the same object each time. Returns nullptr if there is none or it is
    // invalid.
    template <class T>
    std::shared_ptr<T> Load();
    // Returns the clip of a sound bundle. Returns nullptr if there is none or it is invalid.
    Task<std::shared_ptr<const AudioClip>> LoadClip() const;

  private:
    class Files;

    std::shared_ptr<const Pack> pack;
    std::map<std::string, std::string> fileNames;  // by file name without extension
    std::map<std::string, TextAssetPtr> texts;
    json::object records;
    std::map<std::string, std::shared_ptr<void>> loaded;

    std::unique_ptr<AssetFiles> MakeFiles() const;
};
using AssetBundlePtr = std::shared_ptr<AssetBundle>;

template <class T>
std::shared_ptr<T> AssetBundle::Load() {
    const std::string& type = ShortTypeName<T>();
    std::shared_ptr<void>& cached = loaded[type];
    const json::value* const record = records.if_contains(type);
    if (!cached && record) {
        const std::unique_ptr<AssetFiles> files = MakeFiles();  // `TryFromJson` finds the files through it
        if (std::optional<T> read = TryFromJson<T>(*record, name)) cached = std::make_shared<T>(std::move(*read));
    }
    return std::static_pointer_cast<T>(cached);
}

}  // namespace Quenvel
