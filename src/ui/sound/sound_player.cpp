#include "ui/sound/sound_player.h"

#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

SoundPlayer::SoundPlayer(SoundManager& soundManager, std::unique_ptr<ClipSource> clipSource)
    : clips(std::move(clipSource)), manager(soundManager) {}

void SoundPlayer::PlayMusic(std::string_view clip, SoundStopType stop, SoundParams params) {
    PlayTrack(ClipName(clip), AudioChannel::Music, stop, params);
}

void SoundPlayer::PlayAmbient(std::string_view clip, SoundStopType stop, SoundParams params) {
    PlayTrack(ClipName(clip), AudioChannel::Ambient, stop, params);
}

void SoundPlayer::PlaySfx(std::string_view clip, SoundStopType stop, SoundParams params) {
    if (manager.AreSoundsOn()) StartLoading(ClipName(clip), AudioChannel::SFX, stop, params);
}

void SoundPlayer::PlayTrack(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    if (name.empty() || !manager.IsMusicOn()) return;
    std::erase_if(pending, [&](const auto& other) { return other.second.channel == channel && other.first != name; });
    if (manager.IsPlaying(name)) return;
    const AudioConfig& config = Config<AudioConfig>();
    if (params == SoundParams())
        params = channel == AudioChannel::Music ? config.defaultMusicParams : config.defaultAmbientParams;
    StartLoading(name, channel, stop, params);
}

void SoundPlayer::StartLoading(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    if (name.empty() || pending.contains(name)) return;
    Task<> task = LoadAndPlay(name, channel, stop, params);
    if (!task.IsDone()) pending.emplace(name, Request{channel, std::move(task)});
}

Task<> SoundPlayer::LoadAndPlay(std::string name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    std::shared_ptr<const AudioClip> clip;
    if (channel != AudioChannel::SFX) co_await Until(ConnectivityService::HasInternet);
    try {
        clip = co_await clips->Load(name);
    } catch (const std::exception& error) {
        spdlog::error("The sound \"{}\" could not be loaded: {}", name, error.what());
    }
    if (clip) {
        const float wait = manager.StopChannel(stop, channel, false);
        if (wait > 0) co_await Seconds(wait);
    }
    pending.erase(name);  // erasing the request doesn't stop this task while it is running
    if (clip) manager.Play(name, clip, channel, params);
}

void SoundPlayer::CancelPending(AudioChannel channel) {
    std::erase_if(pending, [channel](const auto& request) {
        return channel == AudioChannel::Default || request.second.channel == channel;
    });
}

}  // namespace Quenvel
