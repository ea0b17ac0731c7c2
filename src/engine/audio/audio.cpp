#include "engine/audio/audio.h"

#include <cmath>
#include <thread>

#include "engine/audio/speaker.h"
#include "engine/loop/jobs.h"

namespace Quenvel {

namespace {
// In seconds. The sound device lags behind the game, so the end of a clip is heard after the clip has ended.
constexpr double lag = 0.3;
// The time that a voice needs to become silent.
constexpr double fadeTime = 0.1;
}  // namespace

Audio::Audio(Output output) : Audio(std::shared_ptr<Speaker>()) {
    if (output == Output::Speaker) keepingSpeaker = KeepSpeakerOpen();
}

Audio::Audio(std::shared_ptr<Speaker> openSpeaker) : speaker(std::move(openSpeaker)) {
    if (speaker) speaker->Use();
    FrameLoop::Get().During(Phase::Input).Connect(this, &Audio::Advance);
    FrameLoop::Get().During(Phase::EndOfFrame).Connect(this, &Audio::UpdateDevice);
    // React immediately, because a game in the background may get no further frames.
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool) { UpdateDevice(0); });
}

Audio::~Audio() {
    for (AudioSource* const source : sources) {
        Release(*source);
        source->audio = nullptr;
    }
    if (endingVoices.empty()) return;
    for (const EndingVoice& ending : endingVoices) ending.voice->SetGain(0);
    std::this_thread::sleep_for(std::chrono::duration<double>(fadeTime));
}

// Opens the sound device, and opens it again after it was unplugged or the sound server has restarted.
Task<> Audio::KeepSpeakerOpen() {
    speaker = co_await RunJob<std::shared_ptr<Speaker>>(&Speaker::Open);
    if (!speaker) spdlog::info("There is no sound device: the game is silent");
    while (speaker) {
        speaker->Use();
        co_await Until([this] { return !speaker->IsConnected(); });
        for (AudioSource* const source : sources) source->voice.reset();
        endingVoices.clear();
        speaker.reset();
        while (!speaker) {
            co_await RealSeconds(1);  // a sound server needs a moment to restart
            speaker = co_await RunJob<std::shared_ptr<Speaker>>(&Speaker::Open);
        }
    }
}

void Audio::Advance(double) {
    const double passed = FrameLoop::Get().RealTime() - now;
    now += passed;
    if (FrameLoop::Get().IsPaused()) return;
    for (AudioSource* const source : sources) {
        if (!source->playing) continue;
        source->position += passed;
        const double length = source->Length();
        if (source->position < length - 1e-9) continue;
        if (source->loop) {
            source->position = std::fmod(source->position, length);
        } else {
            source->position = 0;
            source->playing = false;
            Release(*source, lag);
        }
    }
}

// Updates the sound device after the changes of this frame.
void Audio::UpdateDevice(double) {
    const bool silent = !speaker || FrameLoop::Get().IsPaused();
    for (AudioSource* const source : sources) {
        const bool heard = source->playing && !silent;
        if (source->voice && (!heard || source->jumpedTo || source->voice->loop != source->loop)) Release(*source);
        const double from = std::exchange(source->jumpedTo, std::nullopt).value_or(source->position);
        if (!heard) continue;
        const auto group = groupVolumes.find(source->group);
        const float gain = volume * source->volume * (group == groupVolumes.end() ? 1 : group->second);
        if (source->voice)
            source->voice->SetGain(gain);
        else
            source->voice = std::make_unique<Voice>(source->clip, from, source->loop, gain);
    }
    std::erase_if(endingVoices, [this](const EndingVoice& ending) {
        if (now >= ending.fadesAt) ending.voice->SetGain(0);
        return now >= ending.fadesAt + fadeTime;
    });
}

void Audio::Release(AudioSource& source, double fadeDelay) {
    if (source.voice) endingVoices.push_back({std::move(source.voice), now + fadeDelay});
}

AudioSource::AudioSource() : audio(&Audio::Get()) { audio->sources.push_back(this); }

AudioSource::~AudioSource() {
    if (!audio) return;
    audio->Release(*this);
    std::erase(audio->sources, this);
}

void AudioSource::SetClip(std::shared_ptr<const AudioClip> newClip) {
    Stop();
    clip = std::move(newClip);
}

void AudioSource::Play() {
    SetPosition(0);
    Resume();
}

void AudioSource::Stop() {
    SetPosition(0);
    Pause();
}

void AudioSource::SetPosition(double seconds) {
    position = std::clamp(seconds, 0., Length());
    jumpedTo = position;
}

}  // namespace Quenvel
