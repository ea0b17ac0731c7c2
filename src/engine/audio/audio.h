#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

class Audio;
class Speaker;
class Voice;

// A sound that any number of sources can play.
class AudioClip {
  public:
    const std::string name;
    double Length() const { return static_cast<double>(frames) / rate; }  // in seconds

    // Reads Ogg and WAV on a worker thread, which also calls `bytes`. On failure, logs an error and returns nullptr.
    static Task<std::shared_ptr<const AudioClip>> Load(std::filesystem::path file);
    static Task<std::shared_ptr<const AudioClip>> Load(std::string name, std::function<std::string()> bytes);

  private:
    friend class ClipReader;
    explicit AudioClip(std::string clipName) : name(std::move(clipName)) {}
    void Decode(std::string bytes);

    int rate = 1;
    std::size_t frames = 0;
    std::vector<std::int16_t> samples;  // a short clip, decoded to stereo
    std::string encoded;                // a long clip, decoded while it plays
};

// Plays one clip at a time. Its position follows the time of the frame loop exactly, even without a sound device.
class AudioSource {
  public:
    AudioSource();
    ~AudioSource();
    AudioSource(const AudioSource&) = delete;
    AudioSource& operator=(const AudioSource&) = delete;

    std::string group;  // a key of `Audio::groupVolumes`
    float volume = 1;
    bool loop = false;

    void SetClip(std::shared_ptr<const AudioClip> newClip);  // stops the current clip
    const std::shared_ptr<const AudioClip>& Clip() const { return clip; }
    double Length() const { return clip ? clip->Length() : 0; }

    void Play();  // from the beginning
    void Stop();  // back to the beginning
    void Pause() { playing = false; }
    void Resume() { playing = clip != nullptr; }  // from the current position
    bool IsPlaying() const { return playing; }

    double Position() const { return position; }
    void SetPosition(double seconds);

  private:
    friend class Audio;
    Audio* audio;
    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<Voice> voice;
    double position = 0;
    bool playing = false;
    std::optional<double> jumpedTo;  // since the last update of the sound device
};

// Plays all the sources. Pauses together with the frame loop.
class Audio : public Current<Audio>, public Owner {
  public:
    enum class Output { Speaker, Silence };

    // Without a sound device, the sources run silently.
    explicit Audio(Output output = Output::Speaker);
    explicit Audio(std::shared_ptr<Speaker> openSpeaker);
    ~Audio();

    float volume = 1;
    std::map<std::string, float> groupVolumes;  // 1 for groups that aren't listed

  private:
    friend class AudioSource;
    struct EndingVoice {
        std::unique_ptr<Voice> voice;
        double fadesAt;
    };
    Task<> KeepSpeakerOpen();
    void Advance(double seconds);
    void UpdateDevice(double seconds);
    void Release(AudioSource& source, double fadeDelay = 0);

    std::vector<AudioSource*> sources;
    std::shared_ptr<Speaker> speaker;
    std::vector<EndingVoice> endingVoices;
    double now = FrameLoop::Get().RealTime();
    Task<> keepingSpeaker;
};

}  // namespace Quenvel
