#include "ui/sound/audio_player.h"

#include <gtest/gtest.h>

#include "engine/loop/jobs.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

TEST(AudioPlayerTest, TrackLoopsWhileOtherSoundsPlayOnce) {
    FrameLoop loop;
    Jobs jobs;
    Audio audio(Audio::Output::Silence);
    Scene scene;
    const auto clips = std::make_shared<FolderClips>(QUENVEL_SOURCE_DIR "/content/audio");
    AudioPlayer& player = scene.Root().AddChild().Add<AudioPlayer>(clips);
    const auto runFor = [&](double seconds) {
        for (double done = 0; done < seconds - 1e-9; done += 0.1) {
            loop.Step(0.1);
            jobs.WaitUntilIdle();
        }
    };
    player.Play("waltz");
    player.PlayMusicOnce("door_bell");
    player.PlayMusicOnce("nothing");
    runFor(0.3);
    EXPECT_EQ(player.CurrentAudioClipName(), "waltz");
    player.Play("nothing");
    runFor(200);
    EXPECT_EQ(player.CurrentAudioClipName(), "waltz");
    player.Play("night_ride");
    runFor(0.3);
    EXPECT_EQ(player.CurrentAudioClipName(), "night_ride");
    player.Stop();
    EXPECT_EQ(player.CurrentAudioClipName(), "");
    player.Play("night_ride");
    player.Destroy();  // before the clip is loaded
    runFor(0.3);
}

}  // namespace
}  // namespace Quenvel
