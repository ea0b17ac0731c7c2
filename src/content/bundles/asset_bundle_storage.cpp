#include "content/bundles/asset_bundle_storage.h"

#include <cmath>

#include "content/bundles/manifest.h"
#include "content/content_address.h"
#include "content/downloads.h"
#include "core/logging/logger.h"
#include "engine/loop/jobs.h"
#include "engine/storage/files.h"
#include "platform/folders.h"

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

// Returns the hash of the version that is stored on the device; empty if there is none. Only partial files of killed
// writers have an extension.
std::string StoredHash(const fs::path& versions) {
    std::error_code failure;
    for (const fs::directory_entry& version : fs::directory_iterator(versions, failure))
        if (!version.path().has_extension()) return version.path().filename();
    return "";
}

void RemoveOtherVersions(const fs::path& file) {
    std::error_code failure;
    for (const fs::directory_entry& version : fs::directory_iterator(file.parent_path(), failure))
        if (version.path() != file && fs::remove(version.path(), failure))
            spdlog::info("The old bundle version has been removed");
}

// Returns nullptr if the stored file is damaged.
AssetBundlePtr OpenStored(const std::string& name, const std::string& hash, const fs::path& file) try {
    if (ContentHash(ReadFile(file).value_or("")) != hash) return nullptr;
    RemoveOtherVersions(file);
    return std::make_shared<AssetBundle>(name, std::make_shared<Pack>(file));
} catch (const std::exception& error) {
    spdlog::error("Cannot open the stored bundle {}: {}", name, error.what());
    return nullptr;
}

// Returns nullptr if this version isn't stored or its file is damaged.
Task<AssetBundlePtr> FindStored(const FileCache& cache, std::string name, std::string hash) {
    const std::optional<fs::path> file = cache.Find(name + "/" + hash);
    if (!file) co_return nullptr;
    const std::function<AssetBundlePtr()> open = [name, hash, file] { return OpenStored(name, hash, *file); };
    co_return co_await RunJob<AssetBundlePtr>(open);
}

// If the file can't be stored, for example on a full device, the bundle is read from memory.
AssetBundlePtr StoreAndOpen(const std::string& name, const std::string& hash, const fs::path& file, std::string bytes,
                            LimitedFolder& folder) {
    if (ContentHash(bytes) != hash) throw std::runtime_error("its hash differs from the one in its manifest");
    try {
        folder.WriteFile(file, bytes);
        RemoveOtherVersions(file);
    } catch (const std::exception& error) {
        spdlog::error("Cannot store the bundle {}: {}", name, error.what());
        return std::make_shared<AssetBundle>(name, std::make_shared<Pack>(std::move(bytes)));
    }
    return std::make_shared<AssetBundle>(name, std::make_shared<Pack>(file));
}

}  // namespace

AssetBundleStorage::AssetBundleStorage() : storage(Folders::Get().device / "bundles"), cache(storage, 512 << 20) {}

Task<AssetBundlePtr> AssetBundleStorage::Load(std::string name, std::string folder, LoadProgress progress) {
    if (AssetBundlePtr open = Find(name)) co_return open;
    if (!IsBundleName(name)) {
        Logger::LogError(*this, "There is no bundle \"{}\"", name);
        co_return nullptr;
    }
    co_return co_await loading.Join(name, [&] { return Open(name, std::move(folder), std::move(progress)); });
}

Task<AssetBundlePtr> AssetBundleStorage::Open(std::string name, std::string folder, LoadProgress progress) {
    AssetBundlePtr bundle;
    try {
        bundle = co_await Fetch(name, std::move(folder), std::move(progress));
    } catch (const std::exception& error) {
        Logger::LogError(*this, "Cannot open the bundle {}: {}", name, error.what());
    }
    if (!bundle) bundle = co_await FindStored(cache, name, StoredHash(storage / name));
    if (bundle) bundles[name] = bundle;
    co_return bundle;
}

Task<AssetBundlePtr> AssetBundleStorage::Fetch(std::string name, std::string folder, LoadProgress progress) {
    const auto report = [&progress](float share) {
        if (progress) progress(share);
    };
    report(0.25f);
    const double timeout = StoredHash(storage / name).empty() ? HUGE_VAL : 3;  // real seconds
    const double deadline = FrameLoop::Get().RealTime() + timeout;
    Task<HttpResponse> request = Download(ContentAddress(folder, name + std::string(manifestSuffix)));
    co_await Until([&] { return request.IsDone() || FrameLoop::Get().RealTime() >= deadline; });
    const HttpResponse manifest = request.IsDone() ? request.Take() : HttpResponse();
    if (!manifest.IsSuccess()) co_return nullptr;
    report(0.3f);
    const std::string hash = ReadManifestHash(manifest.body);
    if (hash.empty()) throw std::runtime_error("its manifest has no hash");
    if (AssetBundlePtr stored = co_await FindStored(cache, name, hash)) {
        Logger::Log(*this, "Bundle with this hash is already cached!");
        report(0.99f);
        co_return stored;
    }
    Logger::Log(*this, "No cached version founded for this hash..");
    HttpResponse response = co_await Download(ContentAddress(folder, name),
                                              [&](double share) { report(0.3f + 0.65f * static_cast<float>(share)); });
    if (!response.IsSuccess()) co_return nullptr;
    const auto bytes = std::make_shared<std::string>(std::move(response.body));
    const std::function<AssetBundlePtr()> open = [name, hash, file = storage / name / hash, bytes,
                                                  in = cache.Folder()] {
        return StoreAndOpen(name, hash, file, std::move(*bytes), *in);
    };
    AssetBundlePtr bundle = co_await RunJob<AssetBundlePtr>(open);
    report(0.99f);
    co_return bundle;
}

struct AssetBundleStorage::Group {
    std::size_t pending;
    LoadProgress report;
    bool hasFailed = false;
    std::map<std::string, float> shares = {};  // the part of each bundle that has arrived

    void Report(const std::string& name, float share) {
        shares[name] = share;
        float progress = 0.4f;
        for (const auto& [bundle, arrived] : shares) progress += 0.1f * arrived;
        if (report) report(std::min(progress, 0.99f));
    }
};

Task<> AssetBundleStorage::LoadOne(std::string name, std::string folder, std::shared_ptr<Group> group) {
    // If another caller waits for the same bundle, its load may outlive the group.
    const LoadProgress progress = [name, weakGroup = std::weak_ptr(group)](float share) {
        if (const std::shared_ptr<Group> waiting = weakGroup.lock()) waiting->Report(name, share);
    };
    if (!co_await Load(name, std::move(folder), progress)) {
        group->hasFailed = true;
        co_return;
    }
    --group->pending;
    group->Report(name, 1);
}

Task<bool> AssetBundleStorage::LoadGroup(std::vector<std::string> names, std::string folder, LoadProgress progress) {
    if (progress) progress(0.4f);
    const auto group = std::make_shared<Group>(Group{.pending = names.size(), .report = std::move(progress)});
    std::vector<std::string> opened;
    for (const std::string& name : names)
        if (!Find(name) && !BundleIsLoading(name)) opened.push_back(name);
    {
        std::vector<Task<>> loads;
        for (const std::string& name : names) loads.push_back(LoadOne(name, folder, group));
        co_await Until([&group] { return group->hasFailed || group->pending == 0; });
    }
    if (group->hasFailed)
        for (const std::string& name : opened) Unload(name);
    co_return !group->hasFailed;
}

AssetBundlePtr AssetBundleStorage::Find(std::string_view name) const {
    const auto bundle = bundles.find(name);
    return bundle == bundles.end() ? nullptr : bundle->second;
}

void AssetBundleStorage::Unload(std::string_view name) {
    if (const auto bundle = bundles.find(name); bundle != bundles.end()) bundles.erase(bundle);
}

}  // namespace Quenvel
