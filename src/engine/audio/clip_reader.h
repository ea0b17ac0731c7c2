#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/audio.h"

namespace Quenvel {

using Samples = std::vector<std::int16_t>;  // left and right alternate

// Decodes a sound file from memory. The bytes must outlive this object.
class SoundFile {
  public:
    explicit SoundFile(std::string_view encoded);  // throws if it isn't a valid sound file
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    int Rate() const { return rate; }
    std::size_t Frames() const { return frames; }
    void Seek(std::size_t frame);
    std::size_t Read(std::size_t wanted, Samples& to);  // appends to `to` and returns the number of frames

  private:
    struct Bytes {
        std::string_view all;
        std::size_t position = 0;
    } bytes;
    void* file;
    int rate = 0;
    int channels = 0;
    std::size_t frames = 0;
    std::vector<float> decoded;
};

// Reads a clip piece by piece. A looping clip starts again from the beginning.
class ClipReader {
  public:
    ClipReader(std::shared_ptr<const AudioClip> read, double position, bool loops);

    Samples Read(double seconds);  // empty after the end

    int Rate() const { return clip->rate; }
    bool IsFast() const { return clip->encoded.empty(); }  // nothing to decode

  private:
    std::size_t ReadNext(std::size_t wanted, Samples& to);

    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<SoundFile> file;
    std::size_t nextFrame;
    bool loop;
    bool needsFadeIn;
};

}  // namespace Quenvel
