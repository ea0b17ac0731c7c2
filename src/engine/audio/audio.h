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

// A sound that can be played. It may be shared by any number of sources.
class AudioClip {
  public:
    const std::string name;
    double Length() const { return static_cast<double>(frames) / rate; }  // in seconds

    // Reads Ogg and WAV off the game's thread, where `bytes` runs too. What cannot be read is logged and gives none.
    static Task<std::shared_ptr<const AudioClip>> Load(std::filesystem::path file);
    static Task<std::shared_ptr<const AudioClip>> Load(std::string name, std::function<std::string()> bytes);

  private:
    friend class ClipReader;
    explicit AudioClip(std::string clipName) : name(std::move(clipName)) {}
    void Take(std::string bytes);

    int rate = 1;
    std::size_t frames = 0;
    std::vector<std::int16_t> samples;  // a short clip, decoded to stereo
    std::string encoded;                // a long one, decoded while it plays
};

// Plays one clip at a time. What it says follows the game's clock to the frame, with a sound device and without.
class AudioSource {
  public:
    AudioSource();
    ~AudioSource();
    AudioSource(const AudioSource&) = delete;
    AudioSource& operator=(const AudioSource&) = delete;

    std::string group;  // its name in `Audio::groupVolumes`
    float volume = 1;
    bool loop = false;

    void SetClip(std::shared_ptr<const AudioClip> newClip);  // stops what played
    const std::shared_ptr<const AudioClip>& Clip() const { return clip; }
    double Length() const { return clip ? clip->Length() : 0; }

    void Play();  // from the beginning
    void Stop();  // back to the beginning
    void Pause() { playing = false; }
    void Resume() { playing = clip != nullptr; }  // from where it stands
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
    std::optional<double> jumpedTo;  // since the device last followed
};

// Everything that sounds. Stands still while the loop is paused.
class Audio : public Current<Audio>, public Owner {
  public:
    enum class Output { Speaker, Silence };

    // Without a sound device all goes on in silence.
    explicit Audio(Output output = Output::Speaker);
    explicit Audio(std::shared_ptr<Speaker> openSpeaker);
    ~Audio();

    float volume = 1;
    std::map<std::string, float> groupVolumes;  // a group that is missing here is at 1

  private:
    friend class AudioSource;
    struct Leaving {
        std::unique_ptr<Voice> voice;
        double quietAt;
    };
    Task<> KeepSpeaker();
    void Advance(double seconds);
    void Sound(double seconds);
    void Release(AudioSource& source, double ringsOn = 0);

    std::vector<AudioSource*> sources;
    std::shared_ptr<Speaker> speaker;
    std::vector<Leaving> leaving;
    double now = FrameLoop::Get().RealTime();
    Task<> keepingSpeaker;
};

}  // namespace Quenvel
