#include "engine/audio/speaker.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <cstdlib>
#include <filesystem>

#include "engine/loop/jobs.h"

namespace Quenvel {

namespace {
constexpr double secondsInBuffer = 0.5;

#ifdef __linux__
// Without a sound card, the sound libraries print many errors. The variables are set during static initialisation,
// before there are other threads.
const bool isQuiet = [] {
    setenv("ALSOFT_LOGLEVEL", "0", false);
    if (!std::filesystem::exists("/dev/snd")) setenv("ALSOFT_DRIVERS", "pulse", false);
    return true;
}();
#endif

template <class Function>
Function Extension(const char* name) {
    return reinterpret_cast<Function>(alcGetProcAddress(nullptr, name));
}
}  // namespace

std::shared_ptr<Speaker> Speaker::Open() {
    const std::shared_ptr<Speaker> speaker(new Speaker);
    speaker->device = alcOpenDevice(nullptr);
    if (!speaker->device) return nullptr;
    const ALCint attributes[] = {ALC_FREQUENCY, rate, ALC_HRTF_SOFT, ALC_FALSE, 0};
    speaker->context = alcCreateContext(static_cast<ALCdevice*>(speaker->device), attributes);
    return speaker->context ? speaker : nullptr;
}

std::shared_ptr<Speaker> Speaker::OpenInMemory() {
    const std::shared_ptr<Speaker> speaker(new Speaker);
    speaker->device = Extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT")(nullptr);
    const ALCint attributes[] = {ALC_FREQUENCY,  rate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                                 ALC_SHORT_SOFT, 0};
    speaker->context = alcCreateContext(static_cast<ALCdevice*>(speaker->device), attributes);
    return speaker;
}

Speaker::~Speaker() {
    if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(static_cast<ALCcontext*>(context));
    if (device) alcCloseDevice(static_cast<ALCdevice*>(device));
}

void Speaker::Use() { alcMakeContextCurrent(static_cast<ALCcontext*>(context)); }

bool Speaker::IsConnected() const {
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(static_cast<ALCdevice*>(device), ALC_CONNECTED, 1, &connected);
    return connected == ALC_TRUE;
}

Samples Speaker::Render(double seconds) {
    static const auto render = Extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT");
    const auto frames = static_cast<ALCsizei>(seconds * rate + 0.5);
    Samples samples(static_cast<std::size_t>(frames) * 2);
    render(static_cast<ALCdevice*>(device), samples.data(), frames);
    return samples;
}

Voice::Voice(std::shared_ptr<const AudioClip> clip, double position, bool loops, float gain)
    : loop(loops), reader(std::make_shared<ClipReader>(std::move(clip), position, loops)), currentGain(gain) {
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return;  // the device can't mix more sources, so this one stays silent
    alGenBuffers(static_cast<ALsizei>(buffers.size()), buffers.data());
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    alSourcef(source, AL_GAIN, gain);
    feeding = Feed();
}

Voice::~Voice() {
    feeding.Cancel();
    if (!source) return;
    alDeleteSources(1, &source);
    alDeleteBuffers(static_cast<ALsizei>(buffers.size()), buffers.data());
}

void Voice::SetGain(float gain) {
    if (gain == currentGain) return;
    currentGain = gain;
    alSourcef(source, AL_GAIN, gain);
}

Task<> Voice::Feed() {
    for (;;) {
        co_await Until([this] { return TakeFreeBuffer(); });
        Samples samples;
        if (reader->IsFast())
            samples = reader->Read(secondsInBuffer);
        else
            samples = co_await RunJob<Samples>([held = reader] { return held->Read(secondsInBuffer); });
        if (samples.empty()) co_return;
        Queue(samples);
    }
}

bool Voice::TakeFreeBuffer() {
    if (usedBuffers < buffers.size()) {
        freeBuffer = buffers[usedBuffers++];
        return true;
    }
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    if (played == 0) return false;
    alSourceUnqueueBuffers(source, 1, &freeBuffer);
    return true;
}

void Voice::Queue(const Samples& samples) {
    alBufferData(freeBuffer, AL_FORMAT_STEREO16, samples.data(), static_cast<ALsizei>(samples.size() * 2),
                 reader->Rate());
    alSourceQueueBuffers(source, 1, &freeBuffer);
    ALint state = AL_PLAYING;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) alSourcePlay(source);
}

}  // namespace Quenvel
