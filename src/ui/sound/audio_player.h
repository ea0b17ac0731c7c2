#pragma once

#include <memory>
#include <string>

#include "engine/scene/scene.h"
#include "ui/sound/clip_source.h"

namespace Quenvel {

// Music and single sounds of one scene object, apart from the game's channels and switches.
class AudioPlayer : public Component {
  public:
    explicit AudioPlayer(std::shared_ptr<ClipSource> itsLoader);

    // A track goes on round and round, until another one has been loaded.
    void Play(std::string fileName);
    void PlayMusicOnce(std::string fileName);  // beside the track
    void Stop();
    void Pause() { source.Pause(); }
    void Unpause() { source.Resume(); }

    bool IsMuted() const { return source.volume == 0; }
    void SetMuted(bool muted) { source.volume = muted ? 0.f : 1.f; }
    const std::string& CurrentAudioClipName() const { return current; }  // empty without a track

  private:
    Task<> Change(std::string fileName);
    Task<> PlayBeside(std::string fileName, float volume);

    std::shared_ptr<ClipSource> loader;
    AudioSource source;
    std::string current;
};

}  // namespace Quenvel
