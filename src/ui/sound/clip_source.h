#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/audio.h"

namespace Quenvel {

// Where the game's sounds come from.
class ClipSource {
  public:
    virtual ~ClipSource() = default;

    // The name is a key into the index of known clips, never a part of a path or an address. What cannot be had is
    // logged and gives none.
    virtual Task<std::shared_ptr<const AudioClip>> Load(std::string name) = 0;
};

// Stories write names as they like: "Night Ride" means the clip night_ride.
std::string ClipName(std::string_view written);

// The sound files of one folder, known by their names without ending.
class FolderClips : public ClipSource {
  public:
    explicit FolderClips(const std::filesystem::path& folder);
    bool Has(const std::string& name) const { return files.contains(name); }
    Task<std::shared_ptr<const AudioClip>> Load(std::string name) override;

  private:
    std::map<std::string, std::filesystem::path> files;
};

}  // namespace Quenvel
