#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "content/bundles/asset_bundle.h"
#include "core/game.h"
#include "engine/loop/shared.h"
#include "engine/storage/file_cache.h"

namespace Quenvel {

using LoadProgress = std::function<void(float share)>;

// The content bundles that are open, by name, and those on their way. A bundle is downloaded once: the device keeps it
// under the hash that its manifest on the server gives, and nothing is kept or opened that has another. While the
// server gives none, what is kept is opened.
//     const AssetBundlePtr bundle = co_await Game::The<AssetBundleStorage>().Load("hero_mia", ContentFolder());
class AssetBundleStorage {
  public:
    AssetBundleStorage();

    // Opens a bundle, or gives the open one. None when it can't be had: the log says why.
    Task<AssetBundlePtr> Load(std::string name, std::string folder, LoadProgress progress = {});
    // All or none: after a failure those that this call opened are closed again. Yields whether all are open.
    Task<bool> LoadGroup(std::vector<std::string> names, std::string folder, LoadProgress progress = {});

    AssetBundlePtr Find(std::string_view name) const;
    // Whether the server said that there is no such bundle.
    bool IsMissing(std::string_view name) const { return missing.contains(name); }
    bool BundleIsLoading(std::string_view name) const { return loading.IsUnderWay(name); }

    // What was taken from the bundle stays usable.
    void Unload(std::string_view name);

    // Removes downloads that nobody has used for so long.
    Task<> CleanUp(std::chrono::seconds unusedFor) { return cache.CleanUp(unusedFor); }

  private:
    struct Group;
    Task<AssetBundlePtr> Open(std::string name, std::string folder, LoadProgress progress);
    Task<AssetBundlePtr> Fetch(std::string name, std::string folder, LoadProgress progress);
    Task<> LoadOne(std::string name, std::string folder, Group& group);

    std::map<std::string, AssetBundlePtr, std::less<>> bundles;
    std::set<std::string, std::less<>> missing;
    const std::filesystem::path kept;
    FileCache cache;
    Shared<std::string, AssetBundlePtr> loading;
};

}  // namespace Quenvel
