#include "ui/sound/sound_manager.h"

#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/audio/speaker.h"
#include "engine/loop/jobs.h"
#include "engine/net/http.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "source_folder.h"
#include "tests/engine/audio/wav.h"
#include "ui/sound/sound_settings.h"

namespace Quenvel {
namespace {

constexpr SoundStopType None = SoundStopType::None, Force = SoundStopType::Force, WithFades = SoundStopType::WithFades;

class SoundManagerTest : public testing::Test {
  protected:
    SoundManagerTest() { sound.Player.clips = std::make_unique<FolderClips>(sounds); }
    ~SoundManagerTest() override { std::filesystem::remove_all(folder); }

    void RunFor(double seconds) {
        for (double done = 0; done < seconds - 1e-9; done += 0.05) {
            loop.Step(0.05);
            jobs.WaitUntilIdle();
            heard = speaker->Render(0.05);
        }
    }
    // The current output level, relative to a clip at full volume.
    double Loudness() const {
        int loudest = 0;
        for (const int level : heard) loudest = std::max(loudest, std::abs(level));
        return loudest / 20000.;
    }
    const std::filesystem::path folder = [] {
        std::string made = std::filesystem::temp_directory_path() / "quenvel_sound_XXXXXX";
        return std::filesystem::path(mkdtemp(made.data()));
    }();
    const std::filesystem::path sounds = [this] {
        for (const auto& [name, seconds] : std::map<std::string, double>{
                 {"waltz", 20}, {"night_ride", 20}, {"rain", 20}, {"bell", 0.5}, {"door", 3}, {"lost", 1}})
            WriteFile(folder / "audio" / (name + ".wav"), Wav(seconds, 1));
        return folder / "audio";
    }();
    FrameLoop loop;
    Jobs jobs;
    DeviceSettings settings{folder / "settings"};
    std::shared_ptr<Speaker> speaker = Speaker::OpenInMemory();
    Audio audio{speaker};
    Game game{QUENVEL_SOURCE_DIR "/content"};
    RemoteConfigProvider& config =
        Game::Make<RemoteConfigProvider>(QUENVEL_SOURCE_DIR "/content/config/remote_defaults.json");
    SoundManager& sound = SoundManager::Get();
    Samples heard;
};

TEST_F(SoundManagerTest, LastRequestedMusicReplacesTheOthers) {
    sound.Player.PlayMusic("waltz");
    sound.Player.PlayMusic(" Night  Ride ");
    sound.Player.PlayMusic("");  // changes nothing
    RunFor(0.5);
    EXPECT_FALSE(sound.IsPlaying("waltz"));
    EXPECT_TRUE(sound.IsPlaying("Night Ride"));

    sound.Player.PlayMusic("waltz");
    RunFor(0.5);
    EXPECT_FALSE(sound.IsPlaying("night_ride"));  // fading out
    EXPECT_FALSE(sound.IsPlaying("waltz"));       // waits for the fade
    sound.Player.PlayMusic("night_ride");         // requested again before `waltz` has started
    RunFor(2.5);
    EXPECT_FALSE(sound.IsPlaying("waltz"));
    EXPECT_TRUE(sound.IsPlaying("night_ride"));
    EXPECT_NEAR(Loudness(), 0.6, 0.02);
}

TEST_F(SoundManagerTest, MusicCanBeRequestedAgainWhileItFadesOut) {
    sound.Player.PlayMusic("waltz");
    sound.Player.PlayAmbient("rain", WithFades, {.loop = true, .volume = 0.2f});
    RunFor(2);
    EXPECT_NEAR(Loudness(), 0.8, 0.02);
    sound.Player.PlayMusic("waltz");  // continues without a change
    RunFor(0.1);
    EXPECT_NEAR(Loudness(), 0.8, 0.02);
    sound.StopChannel(WithFades, AudioChannel::Music);
    sound.Player.PlayMusic("waltz");
    RunFor(0.9);
    EXPECT_LT(Loudness(), 0.35);
    RunFor(2);
    EXPECT_TRUE(sound.IsPlaying("waltz"));
    EXPECT_TRUE(sound.IsPlaying("rain"));
    EXPECT_NEAR(Loudness(), 0.8, 0.02);
}

TEST_F(SoundManagerTest, MusicRequestedWithoutANetworkStartsLater) {
    Http http;
    http.SetReachable(false);
    sound.Player.PlayMusic("waltz");
    sound.Player.PlayMusic("night_ride");
    RunFor(1);
    EXPECT_FALSE(sound.IsPlaying("night_ride"));
    http.SetReachable(true);
    RunFor(1);
    EXPECT_TRUE(sound.IsPlaying("night_ride"));
    EXPECT_FALSE(sound.IsPlaying("waltz"));
}

TEST_F(SoundManagerTest, FadesAreShortenedToFitAShortClip) {
    sound.Player.PlaySfx("Door", None, {.fadeInLasting = 2, .fadeOutLasting = 2});
    RunFor(0.85);
    EXPECT_NEAR(Loudness(), 0.5, 0.08);
    RunFor(0.75);
    EXPECT_GT(Loudness(), 0.9);
    RunFor(0.75);
    EXPECT_NEAR(Loudness(), 0.5, 0.08);
    RunFor(1);
    EXPECT_LT(Loudness(), 0.001);
}

TEST_F(SoundManagerTest, EffectsOverlapUnlessTheyStopTheChannel) {
    sound.Player.PlaySfx("door", None, {.volume = 0.4f, .fadeOutLasting = 0.5f});
    sound.Player.PlaySfx("bell", None, {.volume = 0.4f});
    RunFor(0.3);
    EXPECT_NEAR(Loudness(), 0.8, 0.02);
    sound.Player.PlaySfx("bell", WithFades, {.volume = 0.4f});
    RunFor(0.4);
    EXPECT_FALSE(sound.IsPlaying("bell"));
    RunFor(0.4);
    EXPECT_TRUE(sound.IsPlaying("bell"));
    EXPECT_FALSE(sound.IsPlaying("door"));
    sound.Player.PlaySfx("door", Force);
    RunFor(0.2);
    EXPECT_FALSE(sound.IsPlaying("bell"));
    EXPECT_TRUE(sound.IsPlaying("door"));
}

TEST_F(SoundManagerTest, OnlyKnownNamesAreLoadedAndFailuresCanBeRetried) {
    const std::string bytes = *ReadFile(sounds / "lost.wav");
    WriteFile(folder / "secret.wav", bytes);
    std::filesystem::remove(sounds / "lost.wav");
    for (const char* const name : {"../secret", "..\\secret", "/etc/passwd", "", " ", "lost"}) {
        sound.Player.PlaySfx(name);
        sound.Player.PlayMusic(name);
        RunFor(0.2);
        EXPECT_FALSE(sound.IsPlaying(name)) << name;
    }
    WriteFile(sounds / "lost.wav", bytes);
    sound.Player.PlaySfx("lost");
    RunFor(0.2);
    EXPECT_TRUE(sound.IsPlaying("lost"));
}

TEST_F(SoundManagerTest, ResumeRestoresPausedSoundsButNotStoppedOnes) {
    sound.Player.PlayMusic("waltz");
    sound.Player.PlayAmbient("rain");
    sound.Player.PlaySfx("door");
    RunFor(1.5);
    sound.StopChannel(WithFades, AudioChannel::Ambient);
    RunFor(0.3);
    sound.PauseAll();
    RunFor(10);
    EXPECT_LT(Loudness(), 0.001);
    EXPECT_TRUE(sound.IsPlaying("waltz"));
    sound.StopChannel(Force, AudioChannel::SFX);
    sound.ResumeAll(true);
    RunFor(0.5);
    EXPECT_NEAR(Loudness(), 0.3, 0.05);
    RunFor(1);
    EXPECT_NEAR(Loudness(), 0.6, 0.02);
}

TEST_F(SoundManagerTest, MusicVolumeCapEndsWithTheScene) {
    sound.musicVolumeCap = 0.2f;
    sound.Player.PlayMusic("waltz");
    RunFor(1.5);
    EXPECT_NEAR(Loudness(), 0.2, 0.02);
    EventsManager::Get().Publish(SceneClosingEvent());
    RunFor(0.1);
    EXPECT_NEAR(Loudness(), 0.6, 0.02);
}

TEST_F(SoundManagerTest, StoppingASoundCallsItsCallbackOnce) {
    Task<std::shared_ptr<const AudioClip>> loading = sound.Player.clips->Load("door");
    RunFor(0.1);
    ASSERT_TRUE(loading.IsDone());
    int finished = 0;
    sound.Play("door", loading.Take(), AudioChannel::SFX, {}, [&finished] { ++finished; });
    RunFor(0.1);
    EXPECT_EQ(finished, 0);
    sound.StopChannel(Force, AudioChannel::SFX);
    sound.StopChannel(Force, AudioChannel::SFX);
    RunFor(0.1);
    EXPECT_EQ(finished, 1);
}

TEST_F(SoundManagerTest, SwitchesSilenceTheirChannels) {
    EXPECT_EQ(settings.GetInt("music_on"), 1);
    EXPECT_EQ(settings.GetInt("sounds_on"), 1);
    std::vector<std::string> changes;
    sound.MusicToggled.Connect([&](bool on) { changes.push_back(on ? "music" : "no music"); });
    sound.SoundsToggled.Connect([&](bool on) { changes.push_back(on ? "sounds" : "no sounds"); });
    sound.Player.PlayMusic("waltz");
    sound.Player.PlaySfx("door", None, {.fadeOutLasting = 0.5f});
    RunFor(1.2);

    sound.SetMusicOn(false);
    sound.SetSoundsOn(false);
    EXPECT_FALSE(sound.IsPlaying("waltz"));
    RunFor(0.3);
    EXPECT_GT(Loudness(), 0.2);  // effects fade
    RunFor(0.5);
    sound.Player.PlayMusic("waltz");
    sound.Player.PlaySfx("door");
    RunFor(0.5);
    EXPECT_LT(Loudness(), 0.001);
    EXPECT_EQ(settings.GetInt("music_on"), -1);

    config.Override(keys::MusicEnabled, "0");
    sound.SetMusicOn(true);
    EXPECT_EQ(settings.GetInt("music_on"), 1);
    EXPECT_FALSE(sound.IsMusicOn());
    config.Override(keys::MusicEnabled, "1");
    EXPECT_TRUE(sound.IsMusicOn());
    EXPECT_FALSE(sound.AreSoundsOn());
    EXPECT_EQ(changes, (std::vector<std::string>{"no music", "no sounds", "no music"}));
}

TEST_F(SoundManagerTest, DeviceVibratesOnlyIfTheSettingIsOn) {
    int times = 0;
    SoundSettings::Get().vibrateDevice = [&times] { ++times; };
    SoundSettings::Vibrate();
    EXPECT_EQ(times, 1);
    config.Override(keys::MusicEnabled, "0");
    EXPECT_TRUE(SoundSettings::IsVibrationOn());
    SoundSettings::Vibrate();
    config.Override(keys::MusicEnabled, "1");
    SoundSettings::SetVibrationOn(false);
    SoundSettings::Vibrate();
    EXPECT_EQ(times, 1);
    EXPECT_EQ(settings.GetInt("vibration_on", 7), 0);
}

}  // namespace
}  // namespace Quenvel
