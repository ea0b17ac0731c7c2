#pragma once

#include "ui/sound/clip_source.h"

namespace Quenvel {

// Loads the sounds of stories from the content server, each from the bundle of the same name. Interface sounds ship
// with the game.
class SoundBundleLoader : public ClipSource {
  public:
    SoundBundleLoader();
    Task<std::shared_ptr<const AudioClip>> Load(std::string name) override;

  private:
    FolderClips interfaceSounds;
};

}  // namespace Quenvel
