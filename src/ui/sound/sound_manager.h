#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/audio.h"
#include "engine/text/json.h"
#include "ui/sound/sound_player.h"

namespace Quenvel {

struct AudioConfig {
    static constexpr std::string_view file = "audio.json";
    SoundParams defaultMusicParams{.loop = true, .volume = 0.6f, .fadeInLasting = 1, .fadeOutLasting = 1};
};
BOOST_DESCRIBE_STRUCT(SoundParams, (), (loop, volume, fadeInLasting, fadeOutLasting))
BOOST_DESCRIBE_STRUCT(AudioConfig, (), (defaultMusicParams))

// All music, ambient loops and effects of the game.
//     Game::The<SoundManager>().Player.PlayMusic("Night Ride");
class SoundManager : public Owner {
  public:
    SoundManager();

    SoundPlayer Player;

    // The player's switches, and the one for everybody.
    bool IsMusicOn() const;
    bool AreSoundsOn() const;
    void SetMusicOn(bool on);
    void SetSoundsOn(bool on);
    Signal<bool>& MusicToggled;
    Signal<bool>& SoundsToggled;
    float musicVolumeCap = 1;  // no music is louder; it holds for one scene

    // `onFinished` is called when the sound has been stopped or has faded out.
    void Play(std::string name, std::shared_ptr<const AudioClip> clip, AudioChannel channel, SoundParams params,
              std::function<void()> onFinished = {});
    // Gives the seconds until the channel is silent.
    float StopChannel(SoundStopType type, AudioChannel channel, bool cancelPending = true);
    void PauseAll();
    void ResumeAll(bool withFade);
    // Paused counts, being on the way out does not.
    bool IsPlaying(std::string_view clip) const;

  private:
    struct Sound {
        AudioSource source;
        std::string name;
        AudioChannel channel = AudioChannel::Default;
        SoundParams params;
        std::function<void()> onFinished;
        bool isPaused = false;
        bool isLeaving = false;
        Task<> fading;
    };
    bool IsChannelOn(AudioChannel channel) const;
    Sound& TakeFree();
    float VolumeOf(const Sound& sound) const;
    void ApplyMusicVolume();
    static Task<> Fade(Sound& sound, float to, double seconds);
    static Task<> FadeAlong(Sound& sound, float volume);
    static Task<> Leave(Sound& sound, double seconds);
    static void Stop(Sound& sound);

    std::vector<std::unique_ptr<Sound>> sounds;
};

}  // namespace Quenvel
