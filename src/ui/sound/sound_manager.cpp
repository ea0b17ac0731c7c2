#include "ui/sound/sound_manager.h"

#include <cmath>

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "ui/sound/sound_settings.h"

namespace Quenvel {

SoundManager::SoundManager()
    : Player(*this, std::make_unique<FolderClips>(Game::Content() / "sounds")),
      MusicToggled(SoundSettings::Get().music.Changed),
      SoundsToggled(SoundSettings::Get().sounds.Changed) {
    MusicToggled.Connect(this, [this](bool on) {
        if (on) return;
        StopChannel(SoundStopType::Force, AudioChannel::Music);
        StopChannel(SoundStopType::Force, AudioChannel::Ambient);
    });
    SoundsToggled.Connect(this, [this](bool on) {
        if (!on) StopChannel(SoundStopType::WithFades, AudioChannel::SFX);
    });
    EventsManager::Get().Subscribe<SceneClosingEvent>(this, [this](const SceneClosingEvent&) {
        musicVolumeCap = 1;
        ApplyMusicVolume();
    });
    // Reports both settings to analytics at the first start.
    SoundSettings& settings = SoundSettings::Get();
    for (StoredSwitch* const setting : {&settings.music, &settings.sounds})
        if (!setting->HasStoredValue()) setting->Set(true);
}

bool SoundManager::IsMusicOn() const { return SoundSettings::Get().music.IsOn(); }
bool SoundManager::AreSoundsOn() const { return SoundSettings::Get().sounds.IsOn(); }
void SoundManager::SetMusicOn(bool on) { SoundSettings::Get().music.Set(on); }
void SoundManager::SetSoundsOn(bool on) { SoundSettings::Get().sounds.Set(on); }

bool SoundManager::IsChannelOn(AudioChannel channel) const {
    if (channel == AudioChannel::Default) return false;
    return channel == AudioChannel::SFX ? AreSoundsOn() : IsMusicOn();
}

SoundManager::Sound& SoundManager::FindFreeSound() {
    for (const auto& sound : sounds)
        if (!sound->isPaused && !sound->source.IsPlaying()) return *sound;
    return *sounds.emplace_back(std::make_unique<Sound>());
}

void SoundManager::Play(std::string name, std::shared_ptr<const AudioClip> clip, AudioChannel channel,
                        SoundParams params, std::function<void()> onFinished) {
    if (!IsChannelOn(channel)) return;
    if (params.volume <= 0) params.volume = 1;
    Sound& sound = FindFreeSound();
    sound.onFinished = {};  // the callback of a sound that ended by itself isn't called
    Stop(sound);
    sound.onFinished = std::move(onFinished);
    sound.name = std::move(name);
    sound.channel = channel;
    sound.params = params;
    sound.source.SetClip(std::move(clip));
    sound.source.loop = sound.params.loop;
    sound.source.volume = VolumeOf(sound);
    sound.source.Play();
    sound.fading = FadeInAndOut(sound, VolumeOf(sound));
}

float SoundManager::VolumeOf(const Sound& sound) const {
    return sound.channel == AudioChannel::Music ? std::min(sound.params.volume, musicVolumeCap) : sound.params.volume;
}

void SoundManager::ApplyMusicVolume() {
    for (const auto& sound : sounds)
        if (sound->channel == AudioChannel::Music && sound->fading.IsDone()) sound->source.volume = VolumeOf(*sound);
}

float SoundManager::StopChannel(SoundStopType type, AudioChannel channel, bool cancelPending) {
    if (cancelPending) Player.CancelPending(channel);
    if (type == SoundStopType::None) return 0;
    float longest = 0;
    for (const auto& sound : sounds) {
        if (channel != AudioChannel::Default && sound->channel != channel) continue;
        const float seconds = type == SoundStopType::WithFades ? sound->params.fadeOutLasting : 0;
        longest = std::max(longest, seconds);
        if (seconds <= 0 || !sound->source.IsPlaying())
            Stop(*sound);
        else if (!sound->isFadingOut)
            sound->fading = FadeOut(*sound, seconds);
    }
    return longest;
}

void SoundManager::PauseAll() {
    for (const auto& sound : sounds) {
        if (!sound->source.IsPlaying()) continue;
        if (sound->isFadingOut) {
            Stop(*sound);
            continue;
        }
        sound->fading.Cancel();
        sound->source.Pause();
        sound->isPaused = true;
    }
}

void SoundManager::ResumeAll(bool withFade) {
    for (const auto& sound : sounds) {
        if (!std::exchange(sound->isPaused, false)) continue;
        sound->source.Resume();
        if (withFade) sound->source.volume = 0;
        sound->fading = Fade(*sound, VolumeOf(*sound), withFade ? sound->params.fadeOutLasting : 0);
    }
}

bool SoundManager::IsPlaying(std::string_view clip) const {
    const std::string name = ClipName(clip);
    return std::ranges::any_of(sounds, [&name](const auto& sound) {
        return sound->name == name && (sound->isPaused || (sound->source.IsPlaying() && !sound->isFadingOut));
    });
}

Task<> SoundManager::Fade(Sound& sound, float to, double seconds) {
    const float from = sound.source.volume;
    const double start = FrameLoop::Get().Time();
    for (double passed = 0; passed < seconds; passed = FrameLoop::Get().Time() - start) {
        sound.source.volume = std::lerp(from, to, static_cast<float>(passed / seconds));
        co_await NextFrame();
    }
    sound.source.volume = to;
}

// Fades in at the start and out at the end. A loop doesn't fade out.
Task<> SoundManager::FadeInAndOut(Sound& sound, float volume) {
    const double length = sound.source.Length();
    double in = sound.params.fadeInLasting, out = sound.params.fadeOutLasting;
    if (in + out > length) {
        const double share = length / (in + out);
        in *= share;
        out *= share;
    }
    if (in > 0) {
        sound.source.volume = 0;
        co_await Fade(sound, volume, in);
    }
    if (sound.source.loop || out <= 0) co_return;
    if (const double between = length - in - out; between > 0) co_await Seconds(between);
    co_await FadeOut(sound, out);
}

Task<> SoundManager::FadeOut(Sound& sound, double seconds) {
    sound.isFadingOut = true;
    co_await Fade(sound, 0, seconds);
    Stop(sound);
}

void SoundManager::Stop(Sound& sound) {
    sound.source.Stop();
    sound.isPaused = sound.isFadingOut = false;
    // The callback runs in the next frame, because it may start a sound while others are still being stopped.
    if (sound.onFinished) FrameLoop::Get().Post(std::exchange(sound.onFinished, {}));
    sound.fading.Cancel();
}

}  // namespace Quenvel
