#include "platform/cloud_sync.h"
#include "tests/story/story_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"

namespace Quenvel {
namespace {

class TwoReadersTest : public StoryTest {
  protected:
    CloudSync sync{nullptr};

    static std::string Say(const char* words, int next) {
        return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")) return showDialog{}())", words,
                           next);
    }
    // What the player has done in this book with another phone.
    void ComeIn(const std::function<void(const CloudNode& book)>& change) {
        const CloudNode player = CloudPlatformService::Player();
        const boost::json::value before = *player.Read().Take();
        change(player.Child("userdata").Child("booksSaves").Child("saves").Child("rainy_street"));
        sync.CameIn.Raise(before, *player.Read().Take());
    }
};

// What was read here since the last save point belongs to no other chapter.
TEST_F(TwoReadersTest, WhoHasReadOnWithAnotherPhoneGoesOnThere) {
    Read({Say("One.", 2), Say("Two.", 3)});
    TapOn();
    ASSERT_NE(Save().CurrentProgress(), "showDialog1");
    ComeIn([](const CloudNode& book) { book.Child("CurrentChapterProgress").Write(1); });
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    const BookSaveData& save = UserData::Get().booksSaves.SaveOf("rainy_street");
    EXPECT_EQ(*save.currentChapterProgress, 1);
    EXPECT_EQ(save.CurrentProgress(), "showDialog1") << "as it came in";
}

TEST_F(TwoReadersTest, TheSameChapterGoesOnWhereTheOtherPhoneStands) {
    Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4), Say("Four.", 5)});
    Save().AddRemData("kissed");
    Save().SaveProgress();
    ComeIn([](const CloudNode& book) {
        book.Child("CurrentProgress").Write("showDialog3");
        book.Child("RemDatas").Remove();  // it was taken back there
    });
    game.RunFor(5);
    EXPECT_EQ(Line(), "Three.");
    EXPECT_FALSE(GameServices::Get<BooksService>().SelectedBook()->HasRemData("kissed"));
    TapOn();
    EXPECT_EQ(Line(), "Four.");
}

}  // namespace
}  // namespace Quenvel
