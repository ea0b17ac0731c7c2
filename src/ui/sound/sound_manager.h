#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/audio/audio.h"
#include "engine/text/json.h"
#include "ui/sound/sound_player.h"

namespace Quenvel {

struct AudioConfig {
    static constexpr std::string_view file = "audio.json";
    SoundParams defaultMusicParams{.loop = true, .volume = 0.6f, .fadeInLasting = 1, .fadeOutLasting = 1};
    SoundParams defaultAmbientParams{.loop = true, .volume = 0.2f, .fadeInLasting = 1, .fadeOutLasting = 1};
};
BOOST_DESCRIBE_STRUCT(SoundParams, (), (loop, volume, fadeInLasting, fadeOutLasting))
BOOST_DESCRIBE_STRUCT(AudioConfig, (), (defaultMusicParams, defaultAmbientParams))

// All music, ambient loops and effects of the game.
//     SoundManager::Get().Player.PlayMusic("Night Ride");
class SoundManager : public Owner, public Singleton<SoundManager> {
  public:
    SoundManager();

    SoundPlayer Player;

    // On only if the player's setting is on and the remote configuration doesn't silence the game for everyone.
    bool IsMusicOn() const;
    bool AreSoundsOn() const;
    void SetMusicOn(bool on);
    void SetSoundsOn(bool on);
    Signal<bool>& MusicToggled;
    Signal<bool>& SoundsToggled;
    float musicVolumeCap = 1;  // maximum volume of music; reset when the scene closes

    // `onFinished` is called when the sound has been stopped or has faded out.
    void Play(std::string name, std::shared_ptr<const AudioClip> clip, AudioChannel channel, SoundParams params,
              std::function<void()> onFinished = {});
    // Returns the seconds until the channel is silent.
    float StopChannel(SoundStopType type, AudioChannel channel, bool cancelPending = true);
    void PauseAll();
    void ResumeAll(bool withFade);
    // True for a paused clip, false for one that is fading out.
    bool IsPlaying(std::string_view clip) const;

  private:
    struct Sound {
        AudioSource source;
        std::string name;
        AudioChannel channel = AudioChannel::Default;
        SoundParams params;
        std::function<void()> onFinished;
        bool isPaused = false;
        bool isFadingOut = false;
        Task<> fading;
    };
    bool IsChannelOn(AudioChannel channel) const;
    Sound& FindFreeSound();
    float VolumeOf(const Sound& sound) const;
    void ApplyMusicVolume();
    static Task<> Fade(Sound& sound, float to, double seconds);
    static Task<> FadeInAndOut(Sound& sound, float volume);
    static Task<> FadeOut(Sound& sound, double seconds);
    static void Stop(Sound& sound);

    std::vector<std::unique_ptr<Sound>> sounds;
};

}  // namespace Quenvel
