#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/audio/clip_reader.h"

namespace Quenvel {

// An open sound device.
class Speaker {
  public:
    static std::shared_ptr<Speaker> Open();  // nullptr if there is no device; may be slow
    // Opens a device without a speaker: `Render` returns the sound.
    static std::shared_ptr<Speaker> OpenInMemory();
    ~Speaker();

    Samples Render(double seconds);
    void Use();  // new voices play on this device
    bool IsConnected() const;

    static constexpr int rate = 44100;

  private:
    Speaker() = default;
    void* device = nullptr;
    void* context = nullptr;
};

// Plays a clip on the sound device in use. The gain changes gradually, to avoid clicks.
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
    float currentGain;
    unsigned source = 0;
    unsigned freeBuffer = 0;
    std::size_t usedBuffers = 0;
    // Long enough together to bridge a slow frame or busy worker threads.
    std::array<unsigned, 4> buffers{};
    Task<> feeding;
};

}  // namespace Quenvel
