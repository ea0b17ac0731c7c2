#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "content/bundles/asset_bundle.h"
#include "core/game.h"
#include "engine/loop/shared.h"
#include "engine/storage/file_cache.h"

namespace Quenvel {

using LoadProgress = std::function<void(float share)>;

// Opens content bundles and keeps the open ones by name. A bundle is downloaded once and stored on the device under the
// hash in its manifest on the server; a file with another hash is rejected. If the server can't deliver the current
// version, the stored one is opened.
//     const AssetBundlePtr bundle = co_await AssetBundleStorage::Get().Load("hero_mia", ContentFolder());
class AssetBundleStorage : public Singleton<AssetBundleStorage> {
  public:
    AssetBundleStorage();

    // Returns the bundle, which is opened if necessary. Returns nullptr on failure, which is logged.
    Task<AssetBundlePtr> Load(std::string name, std::string folder, LoadProgress progress = {});
    // Opens all of these bundles or none: after a failure it closes the ones that it has opened, and returns false.
    Task<bool> LoadGroup(std::vector<std::string> names, std::string folder, LoadProgress progress = {});

    // Lets a load end even if nobody waits for it any more.
    void KeepLoading(const std::string& name) { loading.Keep(name); }

    AssetBundlePtr Find(std::string_view name) const;
    bool BundleIsLoading(std::string_view name) const { return loading.IsInFlight(name); }

    // Closes the bundle. Everything that was loaded from it remains valid.
    void Unload(std::string_view name);

    // Deletes stored bundles that haven't been used for this long.
    Task<> CleanUp(std::chrono::seconds unusedFor) { return cache.CleanUp(unusedFor); }

  private:
    struct Group;
    Task<AssetBundlePtr> Open(std::string name, std::string folder, LoadProgress progress);
    Task<AssetBundlePtr> Fetch(std::string name, std::string folder, LoadProgress progress);
    Task<> LoadOne(std::string name, std::string folder, std::shared_ptr<Group> group);

    std::map<std::string, AssetBundlePtr, std::less<>> bundles;
    const std::filesystem::path storage;
    FileCache cache;
    Shared<std::string, AssetBundlePtr> loading;
};

}  // namespace Quenvel
