#include "content/bundles/asset_bundle.h"

#include "content/content_address.h"
#include "engine/render/untrusted_pictures.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace fs = std::filesystem;

constexpr std::uint64_t maxTextBytes = 4 << 20;  // a hundred times as much as a chapter needs

AssetBundle::AssetBundle(std::string bundleName, std::shared_ptr<const Pack> bundlePack)
    : name(std::move(bundleName)), pack(std::move(bundlePack)) {
    json::value contents = ParseJson(pack->Read("bundle.json"));
    json::object& bundle = contents.as_object();
    if (bundle["name"] != json::value(name)) throw std::runtime_error("it is another bundle");
    records = std::move(bundle["assets"].as_object());
    std::uint64_t textBytes = 0;
    for (const auto& [fileName, entry] : pack->Entries()) {
        const fs::path path(fileName);
        fileNames[path.stem().string()] = fileName;
        if (path.extension() != ".lua" && path.extension() != ".txt") continue;
        textBytes += entry.size;
        if (textBytes > maxTextBytes) throw std::runtime_error("its texts are too long");
        texts[path.stem().string()] =
            std::make_shared<const TextAsset>(TextAsset{path.stem().string(), pack->Read(fileName)});
    }
}

class AssetBundle::Files : public AssetFiles {
  public:
    explicit Files(const AssetBundle& bundle) : bundle(bundle) {}

    PicturePtr FindPicture(const std::string& names) override {
        std::vector<PictureSource> layers;
        for (const std::string& layer : Split(names, ' ')) {
            const auto file = bundle.fileNames.find(layer);
            if (file == bundle.fileNames.end()) throw JsonError(fmt::format("there is no file {}", layer));
            const Pack::Entry& entry = bundle.pack->Entries().at(file->second);
            // Bundles that contain the same picture get the same key, so it is decoded only once.
            layers.push_back({fmt::format("{}|{:08x}|{}", layer, entry.checksum, entry.size),
                              [pack = bundle.pack, fileName = file->second] { return pack->Read(fileName); }});
        }
        return LoadDownloadedPicture(ContentAddress("", bundle.name), std::move(layers));
    }
    TextAssetPtr FindText(const std::string& fileName) override {
        const auto text = bundle.texts.find(fileName);
        if (text == bundle.texts.end()) throw JsonError(fmt::format("there is no text {}", fileName));
        return text->second;
    }

  private:
    const AssetBundle& bundle;
};

std::unique_ptr<AssetFiles> AssetBundle::MakeFiles() const { return std::make_unique<Files>(*this); }

Task<std::shared_ptr<const AudioClip>> AssetBundle::LoadClip() const {
    const auto file = fileNames.find(name);
    if (file == fileNames.end()) co_return nullptr;
    const std::function<std::string()> read = [from = pack, fileName = file->second] { return from->Read(fileName); };
    co_return co_await AudioClip::Load(name, read);
}

}  // namespace Quenvel
