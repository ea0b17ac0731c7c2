#include "ui/sound/audio_player.h"

namespace Quenvel {

AudioPlayer::AudioPlayer(std::shared_ptr<ClipSource> itsLoader) : loader(std::move(itsLoader)) {
    source.loop = true;
    source.group = "track";
}

void AudioPlayer::Play(std::string fileName) {
    if (!fileName.empty() && fileName != current) Run(Change(std::move(fileName)));
}

void AudioPlayer::PlayMusicOnce(std::string fileName) {
    if (!fileName.empty()) Run(PlayBeside(std::move(fileName), source.volume));
}

void AudioPlayer::Stop() {
    source.Stop();
    current.clear();
}

Task<> AudioPlayer::Change(std::string fileName) {
    std::shared_ptr<const AudioClip> clip = co_await loader->Load(fileName);
    if (!clip) co_return;
    source.SetClip(std::move(clip));
    source.Play();
    current = std::move(fileName);
}

Task<> AudioPlayer::PlayBeside(std::string fileName, float volume) {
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
