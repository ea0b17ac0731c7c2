#include "engine/render/picture.h"

#include <spdlog/spdlog.h>

#include <cmath>
#include <filesystem>
#include <iterator>
#include <sstream>
#include <unordered_map>

#include "engine/loop/jobs.h"
#include "engine/render/pixel_cache.h"
#include "engine/render/screen.h"
#include "engine/render/untrusted_pictures.h"
#include "engine/storage/files.h"

namespace Quenvel {

namespace {

std::vector<std::string>& Folders() {
    static std::vector<std::string> folders;
    return folders;
}

// Returns an empty string if there is no such file.
std::string FindFile(const std::string& name) {
    for (const std::string& folder : Folders())
        for (const char* ending : {"", ".svg", ".png", ".jpg", ".webp"}) {
            std::string path = folder + "/" + name + ending;
            std::error_code error;
            if (std::filesystem::is_regular_file(path, error)) return path;
        }
    return {};
}

}  // namespace

void AddPictureFolder(const std::string& folder) {
    if (std::ranges::find(Folders(), folder) == Folders().end()) Folders().push_back(folder);
}

bool PictureExists(const std::string& name) { return !FindFile(name).empty(); }

PicturePtr LoadPicture(const std::string& names) {
    std::vector<PictureSource> layers;
    std::istringstream words(names);
    for (std::string word; words >> word;) {
        const std::string path = FindFile(word);
        if (path.empty()) {
            layers.push_back({word, []() -> std::string { throw std::runtime_error("there is no such file"); }});
            continue;
        }
        std::error_code error;
        const auto time = std::filesystem::last_write_time(path, error).time_since_epoch().count();
        const auto size = std::filesystem::file_size(path, error);
        layers.push_back({fmt::format("{}|{}|{}", path, time, size), [path] { return ReadFile(path).value_or(""); }});
    }
    return LoadPicture(std::move(layers));
}

namespace {
PicturePtr Load(std::vector<PictureSource> layers, bool isTrusted) {
    static std::unordered_map<std::string, std::weak_ptr<LoadedPicture>> known;
    std::string key;
    for (const PictureSource& layer : layers) key += layer.key + '\n';
    if (const auto picture = known[key].lock()) return picture;
    std::erase_if(known, [](const auto& entry) { return entry.second.expired(); });
    const auto picture = std::make_shared<LoadedPicture>(std::move(layers), isTrusted);
    known[key] = picture;
    return picture;
}
}  // namespace

PicturePtr LoadPicture(std::vector<PictureSource> layers) { return Load(std::move(layers), true); }

PicturePtr LoadDownloadedPicture(std::string_view address, std::vector<PictureSource> layers) {
    return Load(std::move(layers), address.starts_with("file://"));
}

PicturePtr CombinePictures(const std::vector<PicturePtr>& pictures, Color light, bool isMirrored) {
    std::vector<PictureSource> layers;
    bool isTrusted = true;
    for (const PicturePtr& picture : pictures) {
        if (!picture) continue;
        const auto& loaded = static_cast<LoadedPicture&>(*picture);
        std::ranges::copy(loaded.Layers(), std::back_inserter(layers));
        isTrusted = isTrusted && loaded.IsTrusted();
    }
    if (light != Color{}) {
        const std::string name = fmt::format("{}#{:02x}{:02x}{:02x}", lightLayer, light.r, light.g, light.b);
        layers.push_back({name, [name] { return name; }});
    }
    if (isMirrored) layers.push_back({std::string(mirrorLayer), [] { return std::string(mirrorLayer); }});
    return Load(std::move(layers), isTrusted);
}

LoadedPicture::LoadedPicture(std::vector<PictureSource> sources, bool areLayersTrusted)
    : layers(std::move(sources)), isTrusted(areLayersTrusted) {
    for (const PictureSource& layer : layers)
        name += (name.empty() ? "" : " ") + layer.key.substr(0, layer.key.find('|'));
    if (layers.empty()) failed = true;
}

void LoadedPicture::Prepare(Vec wanted) {
    const float scale = Screen::Find() ? Screen::Get().PixelsPerUnit() : 1;
    Find({static_cast<int>(std::lround(wanted.x * scale)), static_cast<int>(std::lround(wanted.y * scale))});
}

LoadedPicture::VersionPtr LoadedPicture::Find(const PictureRequest& request, bool isLasting) {
    std::erase_if(versions, [](const VersionPtr& version) { return version->texture && version->texture->IsGone(); });
    VersionPtr nearest;
    if (!versions.empty()) {
        const Vec scale = request.Scale(size);
        const int width = std::max(1, static_cast<int>(std::round(size.x * scale.x)));
        const int height = std::max(1, static_cast<int>(std::round(size.y * scale.y)));
        const auto distance = [&](const VersionPtr& version) {
            if (version->request == request) return 0;
            const bool isOther = version->request.blur != request.blur || !version->isWhole;
            return std::abs(version->width - width) + std::abs(version->height - height) + (isOther ? 100000 : 0);
        };
        nearest = *std::ranges::min_element(versions, {}, distance);
        if (distance(nearest) == 0) return nearest;
    }
    if ((isLasting || !nearest) && !isLoading && !failed && request.width > 0 && request.height > 0) {
        isLoading = true;
        Spawn(Load(shared_from_this(), request));
    }
    return nearest;
}

Task<> LoadedPicture::Load(std::shared_ptr<LoadedPicture> picture, PictureRequest request) {
    struct Result {
        DecodedPicture decoded;
        bool isNew;
    };
    std::string key =
        fmt::format("{}x{} {} {},{},{},{} {}\n", request.width, request.height, static_cast<int>(request.fit),
                    request.view.x, request.view.y, request.view.w, request.view.h, request.blur);
    for (const PictureSource& layer : picture->layers) key += layer.key + '\n';
    try {
        const std::optional<std::filesystem::path> path = PathOfPixels(key);
        const bool isTrusted = picture->isTrusted;
        const std::function<Result()> decode = [layers = picture->layers, request, path, isTrusted] {
            std::optional<DecodedPicture> known = path ? LoadPixels(*path) : std::nullopt;
            const bool isNew = !known;
            if (isNew) known = isTrusted ? DecodePicture(layers, request) : DecodeOutOfProcess(layers, request);
            if (layers.size() > 1) known->HashTiles();
            return Result{std::move(*known), isNew};
        };
        const Result result = co_await RunJob<Result>(decode, isTrusted ? JobKind::Picture : JobKind::UntrustedPicture);
        if (path && result.isNew) StorePixels(*path, result.decoded);
        auto version = std::make_shared<Version>(result.decoded, request);
        if (Renderer::Find()) version->GetTexture(Renderer::Get());
        picture->size = version->size;
        picture->versions.push_back(std::move(version));
    } catch (const std::exception& error) {
        picture->failed = true;
        spdlog::warn("Picture {}", error.what());
    }
    picture->isLoading = false;
}

}  // namespace Quenvel
