#pragma once

#include <memory>
#include <string>

#include "engine/scene/scene.h"
#include "ui/sound/clip_source.h"

namespace Quenvel {

// Plays music and single sounds for one scene object, independently of the game's sound channels and settings.
class AudioPlayer : public Component {
  public:
    explicit AudioPlayer(std::shared_ptr<ClipSource> clips);

    // Loops the track until another one has been loaded.
    void Play(std::string fileName);
    void PlayMusicOnce(std::string fileName);  // while the track keeps playing
    void Stop();
    void Pause() { source.Pause(); }
    void Unpause() { source.Resume(); }

    bool IsMuted() const { return source.volume == 0; }
    void SetMuted(bool muted) { source.volume = muted ? 0.f : 1.f; }
    const std::string& CurrentAudioClipName() const { return current; }  // empty if no track is playing

  private:
    Task<> ChangeTrack(std::string fileName);
    Task<> PlayOnce(std::string fileName, float volume);

    std::shared_ptr<ClipSource> loader;
    AudioSource source;
    std::string current;
};

}  // namespace Quenvel
