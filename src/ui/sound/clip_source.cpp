#include "ui/sound/clip_source.h"

#include "engine/text/strings.h"

namespace Quenvel {

std::string ClipName(std::string_view written) {
    std::vector<std::string> words = Split(ToLower(written), ' ');
    std::erase(words, "");
    return fmt::format("{}", fmt::join(words, "_"));
}

FolderClips::FolderClips(const std::filesystem::path& folder) {
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
        const std::filesystem::path& file = entry.path();
        if (file.extension() == ".ogg" || file.extension() == ".wav") files[ClipName(file.stem().string())] = file;
    }
    if (missing) spdlog::error("No sounds in {}: {}", folder.string(), missing.message());
}

Task<std::shared_ptr<const AudioClip>> FolderClips::Load(std::string name) {
    const auto known = files.find(name);
    if (known == files.end()) {
        spdlog::error("There is no sound \"{}\"", name);
        co_return nullptr;
    }
    co_return co_await AudioClip::Load(known->second);
}

}  // namespace Quenvel
