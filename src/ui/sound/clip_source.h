#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/audio.h"

namespace Quenvel {

// Loads sounds by name.
class ClipSource {
  public:
    virtual ~ClipSource() = default;

    // The name is a key into the index of known clips, never part of a path or an address. Logs an error and returns
    // nullptr if the clip isn't available.
    virtual Task<std::shared_ptr<const AudioClip>> Load(std::string name) = 0;
};

// Converts a name written in a story to the name of the clip: "Night Ride" becomes "night_ride".
std::string ClipName(std::string_view written);

// The sound files of a folder, by their names without the extension.
class FolderClips : public ClipSource {
  public:
    explicit FolderClips(const std::filesystem::path& folder);
    bool Has(const std::string& name) const { return files.contains(name); }
    Task<std::shared_ptr<const AudioClip>> Load(std::string name) override;

  private:
    std::map<std::string, std::filesystem::path> files;
};

}  // namespace Quenvel
