#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/loop/task.h"
#include "ui/sound/clip_source.h"

namespace Quenvel {

class SoundManager;

// `Default` means all channels when stopping sounds; nothing can be played on it.
enum class AudioChannel { Default, SFX, Music, Ambient };

// What happens to the sounds that are already playing on the channel.
enum class SoundStopType { None, Force, WithFades };

struct SoundParams {
    bool loop = false;
    float volume = 0;  // 0 means full
    float fadeInLasting = 0;
    float fadeOutLasting = 0;

    bool operator==(const SoundParams&) const = default;
};

// Plays clips by name as soon as they are loaded.
class SoundPlayer {
  public:
    SoundPlayer(SoundManager& soundManager, std::unique_ptr<ClipSource> clipSource);

    // Music and ambient play one clip at a time: the one requested last. Without parameters, it loops at the configured
    // default volume. Without a network, both wait until there is one.
    void PlayMusic(std::string_view clip, SoundStopType stop = SoundStopType::WithFades, SoundParams params = {});
    void PlayAmbient(std::string_view clip, SoundStopType stop = SoundStopType::WithFades, SoundParams params = {});
    void PlaySfx(std::string_view clip, SoundStopType stop = SoundStopType::None, SoundParams params = {});

    // Cancels requests whose clips are still loading.
    void CancelPending(AudioChannel channel);

    std::unique_ptr<ClipSource> clips;

  private:
    struct Request {
        AudioChannel channel;
        Task<> task;
    };
    void PlayTrack(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params);
    void StartLoading(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params);
    Task<> LoadAndPlay(std::string name, AudioChannel channel, SoundStopType stop, SoundParams params);

    SoundManager& manager;
    std::map<std::string, Request> pending;
};

}  // namespace Quenvel
