#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/audio.h"

namespace Quenvel {

using Samples = std::vector<std::int16_t>;  // left and right in turn

// Decodes the bytes of a sound file, which must stay where they are.
class SoundFile {
  public:
    explicit SoundFile(std::string_view encoded);  // throws when the bytes are no sound
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    int Rate() const { return rate; }
    std::size_t Frames() const { return frames; }
    void Seek(std::size_t frame);
    std::size_t Read(std::size_t wanted, Samples& to);  // appends, and says how many frames

  private:
    struct Bytes {
        std::string_view all;
        std::size_t place = 0;
    } bytes;
    void* file;
    int rate = 0;
    int channels = 0;
    std::size_t frames = 0;
    std::vector<float> decoded;
};

// Reads a clip piece by piece, round and round when it loops.
class ClipReader {
  public:
    ClipReader(std::shared_ptr<const AudioClip> read, double position, bool loops);

    Samples Read(double seconds);  // none after the end

    int Rate() const { return clip->rate; }
    bool IsFast() const { return clip->encoded.empty(); }  // nothing to decode

  private:
    std::size_t ReadOn(std::size_t wanted, Samples& to);

    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<SoundFile> file;
    std::size_t place;
    bool loop;
    bool startsInside;
};

}  // namespace Quenvel
