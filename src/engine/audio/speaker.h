#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/audio/clip_reader.h"

namespace Quenvel {

// An open sound device.
class Speaker {
  public:
    static std::shared_ptr<Speaker> Open();  // none without a device; may take a while
    // Plays into memory, as fast as `Render` asks.
    static std::shared_ptr<Speaker> OpenInMemory();
    ~Speaker();

    Samples Render(double seconds);
    void Use();  // sources that follow are heard here
    bool IsConnected() const;

    static constexpr int rate = 44100;

  private:
    Speaker() = default;
    void* device = nullptr;
    void* context = nullptr;
};

// A clip as it is heard, from a position on. Gains glide, so nothing clicks.
class Voice {
  public:
    Voice(std::shared_ptr<const AudioClip> clip, double position, bool loops, float gain);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    const bool loop;
    void SetGain(float gain);

  private:
    Task<> Feed();
    bool TakeFreeBuffer();
    void Queue(const Samples& samples);

    std::shared_ptr<ClipReader> reader;
    float heardGain;
    unsigned source = 0;
    unsigned freeBuffer = 0;
    std::size_t unused = 0;
    // Together they outlast a frame that hangs and workers that are busy.
    std::array<unsigned, 4> buffers{};
    Task<> feeding;
};

}  // namespace Quenvel
