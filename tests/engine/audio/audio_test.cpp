#include "engine/audio/audio.h"

#include <gtest/gtest.h>

#include "engine/audio/speaker.h"
#include "engine/loop/jobs.h"
#include "tests/engine/audio/wav.h"
#include "tests/engine/logged.h"

namespace Quenvel {
namespace {

using Clip = std::shared_ptr<const AudioClip>;

class AudioTest : public testing::Test {
  public:
    FrameLoop loop;
    Jobs jobs;

    void RunFor(double seconds) {
        for (double done = 0; done < seconds - 1e-9; done += 0.1) loop.Step(0.1);
    }
    Clip Wait(Task<Clip> loading) {
        jobs.WaitUntilIdle();
        loop.Step(0);
        EXPECT_TRUE(loading.IsDone());
        return loading.Take();
    }
    Clip Tone(double seconds, int channels = 2) {
        return Wait(AudioClip::Load("tone", [=] { return Wav(seconds, channels); }));
    }
};

TEST_F(AudioTest, SourcesFollowTheFrameLoopWithoutADevice) {
    Audio audio(Audio::Output::Silence);
    const Clip clip = Tone(1.5);
    AudioSource once, round, paused;
    for (AudioSource* const source : {&once, &round, &paused}) {
        source->SetClip(clip);
        source->loop = source == &round;
        source->Play();
    }
    RunFor(1.4);
    EXPECT_TRUE(once.IsPlaying());
    EXPECT_NEAR(once.Position(), 1.4, 1e-6);
    paused.Pause();
    RunFor(0.1);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_EQ(once.Position(), 0);

    loop.SetPaused(true);  // the game is in the background
    RunFor(60);
    loop.SetPaused(false);
    RunFor(1);
    EXPECT_TRUE(round.IsPlaying());
    EXPECT_NEAR(round.Position(), 1, 1e-6);

    EXPECT_FALSE(paused.IsPlaying());
    paused.Resume();
    EXPECT_TRUE(paused.IsPlaying());
    RunFor(0.1);
    EXPECT_FALSE(paused.IsPlaying());

    AudioSource empty;
    empty.Play();
    RunFor(0.1);
    EXPECT_FALSE(empty.IsPlaying());
}

TEST_F(AudioTest, UnreadableClipIsLoggedOnceAndGivesNull) {
    const std::string lines = Logged([this] {
        EXPECT_EQ(Wait(AudioClip::Load("/nowhere/lost.ogg")), nullptr);
        EXPECT_EQ(Wait(AudioClip::Load("story.ogg", [] { return std::string("once upon a time"); })), nullptr);
        EXPECT_EQ(Wait(AudioClip::Load("empty.wav", [] { return Wav(0, 2); })), nullptr);
    });
    EXPECT_EQ(std::ranges::count(lines, '\n'), 3) << lines;
    for (const char* const name : {"/nowhere/lost.ogg", "story.ogg", "empty.wav"})
        EXPECT_NE(lines.find(name), std::string::npos) << lines;
}

// Plays into memory, to check what the player hears.
class AudibleTest : public AudioTest {
  public:
    std::shared_ptr<Speaker> speaker = Speaker::OpenInMemory();
    std::optional<Audio> audio{speaker};
    Samples heard;

    void Hear(double seconds, double frame = 0.02) {
        for (double done = 0; done < seconds - 1e-9; done += frame) {
            loop.Step(frame);
            jobs.WaitUntilIdle();
            const Samples more = speaker->Render(frame);
            heard.insert(heard.end(), more.begin(), more.end());
        }
    }
    // The largest difference between two consecutive samples.
    int LargestStep() const {
        int largest = 0;
        for (std::size_t i = 2; i < heard.size(); ++i) largest = std::max(largest, std::abs(heard[i] - heard[i - 2]));
        return largest;
    }
    int Loudest(std::size_t side) const {
        int loudest = 0;
        for (std::size_t i = side; i < heard.size(); i += 2) loudest = std::max(loudest, std::abs(heard[i]));
        return loudest;
    }
};
constexpr int largestStepOfTone = 600;

TEST_F(AudibleTest, LoopHasNoClickOrGapEvenInASlowFrame) {
    for (const double length : {0.05, 3., 12.}) {  // the last one is decoded while it plays
        SCOPED_TRACE(length);
        AudioSource source;
        source.SetClip(Tone(length));
        source.loop = true;
        source.Play();
        source.SetPosition(std::max(0., length - 2));
        Hear(0.1);
        heard.clear();
        Hear(3);
        Hear(1, 1);
        Hear(4, 0.4);
        EXPECT_LT(LargestStep(), largestStepOfTone);
        int quiet = 0, longestQuiet = 0;
        for (const int level : heard) {
            quiet = std::abs(level) < 1000 ? quiet + 1 : 0;
            longestQuiet = std::max(longestQuiet, quiet);
        }
        EXPECT_LT(longestQuiet, 50);
        source.Stop();
        Hear(0.2);
    }
}

TEST_F(AudibleTest, ChangesDoNotClick) {
    AudioSource source;
    source.SetClip(Tone(12));
    source.Play();
    Hear(0.333);
    source.Pause();
    Hear(0.2);
    source.Resume();
    Hear(0.2);
    source.SetPosition(5.0013);
    Hear(0.2);
    source.volume = 0.2f;
    Hear(0.2);
    loop.SetPaused(true);
    Hear(0.2);
    loop.SetPaused(false);
    Hear(0.2);
    source.Stop();
    Hear(0.2);
    EXPECT_LT(LargestStep(), largestStepOfTone * 2);  // the old and the new position may overlap
    EXPECT_GT(Loudest(0), 19000);
}

TEST_F(AudibleTest, SoundsAreMixedAtTheirVolumes) {
    AudioSource low, high;
    audio->volume = 0.5f;
    audio->groupVolumes["music"] = 0.5f;
    low.group = "music";
    low.SetClip(Tone(1, 1));
    low.Play();
    Hear(0.5);
    EXPECT_NEAR(Loudest(0), 5000, 100);
    EXPECT_NEAR(Loudest(1), 5000, 100);
    high.SetClip(low.Clip());
    high.Play();
    Hear(0.4);
    EXPECT_NEAR(Loudest(0), 15000, 300);
}

TEST_F(AudibleTest, SourceAndLoadingClipCanOutliveTheAudio) {
    AudioSource source;
    source.SetClip(Tone(12));
    source.Play();
    loop.Step(0.02);  // the first piece is still being decoded
    Task<Clip> loading = AudioClip::Load("late", [] { return Wav(5, 2); });
    audio.reset();
    loop.Step(0.02);
    source.Stop();
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
}

}  // namespace
}  // namespace Quenvel
