#include "engine/audio/audio.h"

#include <cmath>
#include <thread>

#include "engine/audio/speaker.h"
#include "engine/loop/jobs.h"

namespace Quenvel {

namespace {
// A device lags behind the game: a clip that has ended is heard for a while yet,
constexpr double lag = 0.3;
// and a voice is silent this long after it was told to be.
constexpr double glide = 0.1;
}  // namespace

Audio::Audio(Output output) : Audio(std::shared_ptr<Speaker>()) {
    if (output == Output::Speaker) keepingSpeaker = KeepSpeaker();
}

Audio::Audio(std::shared_ptr<Speaker> openSpeaker) : speaker(std::move(openSpeaker)) {
    if (speaker) speaker->Use();
    FrameLoop::Get().During(Phase::Input).Connect(this, &Audio::Advance);
    FrameLoop::Get().During(Phase::EndOfFrame).Connect(this, &Audio::Sound);
    // Who puts the game aside may stop its frames as well.
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool) { Sound(0); });
}

Audio::~Audio() {
    for (AudioSource* const source : sources) {
        Release(*source);
        source->audio = nullptr;
    }
    if (leaving.empty()) return;
    for (const Leaving& left : leaving) left.voice->SetGain(0);
    std::this_thread::sleep_for(std::chrono::duration<double>(glide));
}

// Opens the sound device, and the next one when it is unplugged.
Task<> Audio::KeepSpeaker() {
    for (;;) {
        std::function<std::shared_ptr<Speaker>()> open = &Speaker::Open;
        speaker = co_await RunJob<std::shared_ptr<Speaker>>(std::move(open));
        if (!speaker) {
            spdlog::info("There is no sound device: the game plays in silence");
            co_return;
        }
        speaker->Use();
        co_await Until([this] { return !speaker->IsConnected(); });
        for (AudioSource* const source : sources) source->voice.reset();
        leaving.clear();
        speaker.reset();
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

// Lets the device follow what the game did in this frame.
void Audio::Sound(double) {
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
    std::erase_if(leaving, [this](const Leaving& left) {
        if (now >= left.quietAt) left.voice->SetGain(0);
        return now >= left.quietAt + glide;
    });
}

void Audio::Release(AudioSource& source, double ringsOn) {
    if (source.voice) leaving.push_back({std::move(source.voice), now + ringsOn});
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
