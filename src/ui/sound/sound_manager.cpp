#include "ui/sound/sound_manager.h"

#include <cmath>

#include "core/events/game_events.h"
#include "core/game_core.h"
#include "ui/sound/sound_settings.h"

namespace Quenvel {

SoundManager::SoundManager()
    : Player(*this, std::make_unique<FolderClips>(Game::Content() / "sounds")),
      MusicToggled(Game::The<SoundSettings>().music.Changed),
      SoundsToggled(Game::The<SoundSettings>().sounds.Changed) {
    MusicToggled.Connect(this, [this](bool on) {
        if (on) return;
        StopChannel(SoundStopType::Force, AudioChannel::Music);
        StopChannel(SoundStopType::Force, AudioChannel::Ambient);
    });
    SoundsToggled.Connect(this, [this](bool on) {
        if (!on) StopChannel(SoundStopType::WithFades, AudioChannel::SFX);
    });
    GameCore::Events().Subscribe<SceneClosingEvent>(this, [this](const SceneClosingEvent&) {
        musicVolumeCap = 1;
        ApplyMusicVolume();
    });
    // Analytics knows of both from the first start on.
    SoundSettings& settings = Game::The<SoundSettings>();
    for (StoredSwitch* const one : {&settings.music, &settings.sounds})
        if (!one->WasEverSet()) one->Set(true);
}

bool SoundManager::IsMusicOn() const { return Game::The<SoundSettings>().music.IsOn(); }
bool SoundManager::AreSoundsOn() const { return Game::The<SoundSettings>().sounds.IsOn(); }
void SoundManager::SetMusicOn(bool on) { Game::The<SoundSettings>().music.Set(on); }
void SoundManager::SetSoundsOn(bool on) { Game::The<SoundSettings>().sounds.Set(on); }

bool SoundManager::IsChannelOn(AudioChannel channel) const {
    if (channel == AudioChannel::Default) return false;
    return channel == AudioChannel::SFX ? AreSoundsOn() : IsMusicOn();
}

SoundManager::Sound& SoundManager::TakeFree() {
    for (const auto& sound : sounds)
        if (!sound->isPaused && !sound->source.IsPlaying()) return *sound;
    return *sounds.emplace_back(std::make_unique<Sound>());
}

void SoundManager::Play(std::string name, std::shared_ptr<const AudioClip> clip, AudioChannel channel,
                        SoundParams params, std::function<void()> onFinished) {
    if (!IsChannelOn(channel)) return;
    if (params.volume <= 0) params.volume = 1;
    Sound& sound = TakeFree();
    sound.onFinished = {};  // of one that came to its end by itself
    Stop(sound);
    sound.onFinished = std::move(onFinished);
    sound.name = std::move(name);
    sound.channel = channel;
    sound.params = std::move(params);
    sound.source.SetClip(std::move(clip));
    sound.source.loop = sound.params.loop;
    sound.source.volume = VolumeOf(sound);
    sound.source.Play();
    sound.fading = FadeAlong(sound, VolumeOf(sound));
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
        else if (!sound->isLeaving)
            sound->fading = Leave(*sound, seconds);
    }
    return longest;
}

void SoundManager::PauseAll() {
    for (const auto& sound : sounds) {
        if (!sound->source.IsPlaying()) continue;
        if (sound->isLeaving) {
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
        return sound->name == name && (sound->isPaused || (sound->source.IsPlaying() && !sound->isLeaving));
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

// From the fade at the beginning to the one at the end, which a loop does not have.
Task<> SoundManager::FadeAlong(Sound& sound, float volume) {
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
    co_await Leave(sound, out);
}

Task<> SoundManager::Leave(Sound& sound, double seconds) {
    sound.isLeaving = true;
    co_await Fade(sound, 0, seconds);
    Stop(sound);
}

void SoundManager::Stop(Sound& sound) {
    sound.source.Stop();
    sound.isPaused = sound.isLeaving = false;
    // In the next frame: it may start another sound, and others are being stopped now.
    if (sound.onFinished) FrameLoop::Get().Post(std::exchange(sound.onFinished, {}));
    sound.fading.Cancel();
}

}  // namespace Quenvel
