#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/loop/task.h"
#include "ui/sound/clip_source.h"

namespace Quenvel {

class SoundManager;

// Default stands for all channels where something is stopped; nothing is played on it.
enum class AudioChannel { Default, SFX, Music, Ambient };

// How what plays on a channel gives way.
enum class SoundStopType { None, Force, WithFades };

struct SoundParams {
    bool loop = false;
    float volume = 0;  // 0 means full
    float fadeInLasting = 0;
    float fadeOutLasting = 0;

    bool operator==(const SoundParams&) const = default;
};

// Plays clips by their names, as soon as they are there.
class SoundPlayer {
  public:
    SoundPlayer(SoundManager& itsManager, std::unique_ptr<ClipSource> itsClips);

    // Music and ambient play one clip at a time, the last that was asked for. Without parameters they loop softly.
    // Without network they stay silent.
    void PlayMusic(std::string_view clip, SoundStopType stop = SoundStopType::WithFades, SoundParams params = {});
    void PlayAmbient(std::string_view clip, SoundStopType stop = SoundStopType::WithFades, SoundParams params = {});
    void PlaySfx(std::string_view clip, SoundStopType stop = SoundStopType::None, SoundParams params = {});

    // Forgets what was asked for and does not play yet.
    void CancelPending(AudioChannel channel);

    std::unique_ptr<ClipSource> clips;

  private:
    struct Request {
        AudioChannel channel;
        Task<> task;
    };
    void PlayTrack(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params);
    void Ask(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params);
    Task<> Bring(std::string name, AudioChannel channel, SoundStopType stop, SoundParams params);

    SoundManager& manager;
    std::map<std::string, Request> pending;
};

}  // namespace Quenvel
