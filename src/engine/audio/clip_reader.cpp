#include "engine/audio/clip_reader.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "engine/loop/jobs.h"
#include "engine/storage/files.h"

namespace Quenvel {

namespace {
constexpr double maxDecodedLength = 10;  // seconds
constexpr int maxChannels = 8;
constexpr int maxRate = 192'000;
}  // namespace

SoundFile::SoundFile(std::string_view encoded) : bytes{encoded} {
    SF_VIRTUAL_IO access{
        [](void* user) { return static_cast<sf_count_t>(static_cast<Bytes*>(user)->all.size()); },
        [](sf_count_t offset, int whence, void* user) {
            Bytes& from = *static_cast<Bytes*>(user);
            const auto size = static_cast<sf_count_t>(from.all.size());
            const auto base = whence == SEEK_SET   ? 0
                              : whence == SEEK_END ? size
                                                   : static_cast<sf_count_t>(from.position);
            from.position = static_cast<std::size_t>(std::clamp<sf_count_t>(base + offset, 0, size));
            return static_cast<sf_count_t>(from.position);
        },
        [](void* to, sf_count_t count, void* user) {
            Bytes& from = *static_cast<Bytes*>(user);
            const std::size_t length = std::min(static_cast<std::size_t>(count), from.all.size() - from.position);
            std::memcpy(to, from.all.data() + from.position, length);
            from.position += length;
            return static_cast<sf_count_t>(length);
        },
        [](const void*, sf_count_t, void*) { return sf_count_t{0}; },
        [](void* user) { return static_cast<sf_count_t>(static_cast<Bytes*>(user)->position); },
    };
    SF_INFO info{};
    SNDFILE* const opened = sf_open_virtual(&access, SFM_READ, &info, &bytes);
    if (!opened) throw std::runtime_error(sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > maxChannels || info.samplerate < 1000 || info.samplerate > maxRate ||
        info.frames < 1) {
        sf_close(opened);
        throw std::runtime_error("it contains no playable sound");
    }
    file = opened;
    rate = info.samplerate;
    channels = info.channels;
    frames = static_cast<std::size_t>(info.frames);
}

SoundFile::~SoundFile() { sf_close(static_cast<SNDFILE*>(file)); }

void SoundFile::Seek(std::size_t frame) {
    sf_seek(static_cast<SNDFILE*>(file), static_cast<sf_count_t>(frame), SEEK_SET);
}

std::size_t SoundFile::Read(std::size_t wanted, Samples& to) {
    decoded.resize(wanted * static_cast<std::size_t>(channels));
    const auto count = std::max<sf_count_t>(
        0, sf_readf_float(static_cast<SNDFILE*>(file), decoded.data(), static_cast<sf_count_t>(wanted)));
    const int right = channels > 1 ? 1 : 0;
    for (sf_count_t i = 0; i < count; ++i)
        for (const int channel : {0, right}) {
            // Loud passages of a compressed sound may exceed the full scale.
            const float level = std::clamp(decoded[static_cast<std::size_t>(i * channels + channel)], -1.f, 1.f);
            to.push_back(static_cast<std::int16_t>(std::lrint(level * 32767)));
        }
    return static_cast<std::size_t>(count);
}

void AudioClip::Decode(std::string bytes) {
    SoundFile file(bytes);
    rate = file.Rate();
    frames = file.Frames();
    if (Length() > maxDecodedLength) {
        encoded = std::move(bytes);
        return;
    }
    samples.reserve(frames * 2);
    frames = file.Read(frames, samples);
    if (frames == 0) throw std::runtime_error("its data is damaged");
}

Task<std::shared_ptr<const AudioClip>> AudioClip::Load(std::string name, std::function<std::string()> bytes) {
    using Clip = std::shared_ptr<const AudioClip>;
    std::function<Clip()> read = [name = std::move(name), bytes = std::move(bytes)]() -> Clip {
        try {
            const std::shared_ptr<AudioClip> clip(new AudioClip(name));
            clip->Decode(bytes());
            return clip;
        } catch (const std::exception& error) {
            spdlog::error("Cannot play the sound {}: {}", name, error.what());
            return nullptr;
        }
    };
    return RunJob(std::move(read));
}

Task<std::shared_ptr<const AudioClip>> AudioClip::Load(std::filesystem::path file) {
    std::string name = file.string();
    return Load(std::move(name), [file = std::move(file)] {
        std::optional<std::string> bytes = ReadFile(file);
        if (!bytes) throw std::runtime_error("there is no such file");
        return std::move(*bytes);
    });
}

ClipReader::ClipReader(std::shared_ptr<const AudioClip> read, double position, bool loops)
    : clip(std::move(read)),
      nextFrame(std::min(clip->frames, static_cast<std::size_t>(position * clip->rate))),
      loop(loops),
      needsFadeIn(nextFrame > 0) {}

Samples ClipReader::Read(double seconds) {
    if (!file && !IsFast()) {
        file = std::make_unique<SoundFile>(clip->encoded);
        file->Seek(nextFrame);
    }
    const auto wanted = static_cast<std::size_t>(seconds * clip->rate);
    Samples samples;
    samples.reserve(wanted * 2);
    for (std::size_t left = wanted; left > 0;) {
        const std::size_t count = ReadNext(left, samples);
        left -= count;
        if (count > 0) continue;
        if (!loop || nextFrame == 0) break;
        nextFrame = 0;
        if (file) file->Seek(0);
    }
    if (std::exchange(needsFadeIn, false)) {
        const std::size_t rise = std::min(samples.size(), static_cast<std::size_t>(clip->rate) / 50);
        for (std::size_t i = 0; i < rise; ++i)  // starting in the middle of a wave would click
            samples[i] = static_cast<std::int16_t>(samples[i] * static_cast<double>(i) / static_cast<double>(rise));
    }
    return samples;
}

std::size_t ClipReader::ReadNext(std::size_t wanted, Samples& to) {
    std::size_t count = 0;
    if (file) {
        count = file->Read(wanted, to);
    } else {
        count = std::min(wanted, clip->frames - nextFrame);
        const auto from = clip->samples.begin() + static_cast<std::ptrdiff_t>(nextFrame * 2);
        to.insert(to.end(), from, from + static_cast<std::ptrdiff_t>(count * 2));
    }
    nextFrame += count;
    return count;
}

}  // namespace Quenvel
