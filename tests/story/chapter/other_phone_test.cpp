#include "platform/cloud_sync.h"
#include "tests/story/story_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"

namespace Quenvel {
namespace {

class TwoReadersTest : public StoryTest {
  protected:
    CloudSync sync{nullptr};
};

// What was read here since the last save point belongs to no other chapter.
TEST_F(TwoReadersTest, WhoHasReadOnWithAnotherPhoneGoesOnThere) {
    Read({R"(await(dialogs.ShowDialog("One.", "Adam", "smile", "Right")) return showDialog2())",
          R"(await(dialogs.ShowDialog("Two.", "Adam", "smile", "Right")) return showDialog3())"});
    TapOn();
    ASSERT_NE(Save().CurrentProgress(), "showDialog1");
    const CloudNode player = CloudPlatformService::Player();
    const boost::json::value before = *player.Read().Take();
    player.Child("userdata")
        .Child("booksSaves")
        .Child("saves")
        .Child("rainy_street")
        .Child("CurrentChapterProgress")
        .Write(1);
    sync.CameIn.Raise(before, *player.Read().Take());
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    const BookSaveData& save = UserData::Get().booksSaves.SaveOf("rainy_street");
    EXPECT_EQ(*save.currentChapterProgress, 1);
    EXPECT_EQ(save.CurrentProgress(), "showDialog1") << "as it came in";
}

}  // namespace
}  // namespace Quenvel
