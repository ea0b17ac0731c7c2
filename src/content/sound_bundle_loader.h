#pragma once

#include "ui/sound/clip_source.h"

namespace Quenvel {

// Brings the clips of stories from the content server, each in a bundle of its name. The interface's own come with the
// game.
class SoundBundleLoader : public ClipSource {
  public:
    SoundBundleLoader();
    Task<std::shared_ptr<const AudioClip>> Load(std::string name) override;

  private:
    FolderClips own;
};

}  // namespace Quenvel
