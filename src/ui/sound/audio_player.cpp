#include "ui/sound/audio_player.h"

namespace Quenvel {

AudioPlayer::AudioPlayer(std::shared_ptr<ClipSource> clips) : loader(std::move(clips)) {
    source.loop = true;
    source.group = "track";
}

void AudioPlayer::Play(std::string fileName) {
    if (!fileName.empty() && fileName != current) Run(ChangeTrack(std::move(fileName)));
}

void AudioPlayer::PlayMusicOnce(std::string fileName) {
    if (!fileName.empty()) Run(PlayOnce(std::move(fileName), source.volume));
}

void AudioPlayer::Stop() {
    source.Stop();
    current.clear();
}

Task<> AudioPlayer::ChangeTrack(std::string fileName) {
    std::shared_ptr<const AudioClip> clip = co_await loader->Load(fileName);
    if (!clip) co_return;
    source.SetClip(std::move(clip));
    source.Play();
    current = std::move(fileName);
}

Task<> AudioPlayer::PlayOnce(std::string fileName, float volume) {
    std::shared_ptr<const AudioClip> clip = co_await loader->Load(std::move(fileName));
    if (!clip) co_return;
    AudioSource once;
    once.group = "once";
    once.volume = volume;
    once.SetClip(std::move(clip));
    once.Play();
    co_await Until([&once] { return !once.IsPlaying(); });
}

}  // namespace Quenvel
