#include "ui/sound/sound_player.h"

#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

SoundPlayer::SoundPlayer(SoundManager& itsManager, std::unique_ptr<ClipSource> itsClips)
    : clips(std::move(itsClips)), manager(itsManager) {}

void SoundPlayer::PlayMusic(std::string_view clip, SoundStopType stop, SoundParams params) {
    PlayTrack(ClipName(clip), AudioChannel::Music, stop, std::move(params));
}

void SoundPlayer::PlayAmbient(std::string_view clip, SoundStopType stop, SoundParams params) {
    PlayTrack(ClipName(clip), AudioChannel::Ambient, stop, std::move(params));
}

void SoundPlayer::PlaySfx(std::string_view clip, SoundStopType stop, SoundParams params) {
    if (manager.AreSoundsOn()) Ask(ClipName(clip), AudioChannel::SFX, stop, std::move(params));
}

void SoundPlayer::PlayTrack(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    if (!manager.IsMusicOn() || !ConnectivityService::HasInternet()) return;
    std::erase_if(pending, [&](const auto& other) { return other.second.channel == channel && other.first != name; });
    if (manager.IsPlaying(name)) return;
    if (params == SoundParams()) params = Config<AudioConfig>().defaultMusicParams;
    Ask(name, channel, stop, std::move(params));
}

void SoundPlayer::Ask(const std::string& name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    if (name.empty() || pending.contains(name)) return;
    Task<> bringing = Bring(name, channel, stop, std::move(params));
    if (!bringing.IsDone()) pending.emplace(name, Request{channel, std::move(bringing)});
}

Task<> SoundPlayer::Bring(std::string name, AudioChannel channel, SoundStopType stop, SoundParams params) {
    Task<std::shared_ptr<const AudioClip>> loading = clips->Load(name);
    std::shared_ptr<const AudioClip> clip;
    try {
        clip = co_await loading;
    } catch (const std::exception& error) {
        spdlog::error("The sound \"{}\" did not come: {}", name, error.what());
    }
    if (clip) {
        const float wait = manager.StopChannel(stop, channel, false);
        if (wait > 0) co_await Seconds(wait);
    }
    pending.erase(name);  // this task may go on to its end
    if (clip) manager.Play(name, clip, channel, std::move(params));
}

void SoundPlayer::CancelPending(AudioChannel channel) {
    std::erase_if(pending, [channel](const auto& request) {
        return channel == AudioChannel::Default || request.second.channel == channel;
    });
}

}  // namespace Quenvel
