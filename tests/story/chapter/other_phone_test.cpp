#include "platform/cloud_sync.h"
#include "tests/story/story_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"

namespace Quenvel {
namespace {

class ReadingOnTwoPhonesTest : public StoryTest {
  protected:
    CloudSync sync{nullptr};

    static std::string Say(const char* words, int next) {
        return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")) return showDialog{}())", words,
                           next);
    }
    // Merges changes that the player has made in this book on another phone.
    void Merge(const std::function<void(const CloudNode& book)>& change) {
        const CloudNode player = CloudPlatformService::Player();
        const boost::json::value before = *player.Read().Take();
        change(player.Child("userdata").Child("booksSaves").Child("saves").Child("rainy_street"));
        sync.DataMerged.Raise(before, *player.Read().Take());
    }
};

// The progress here since the last save point must not be stored in the new chapter.
TEST_F(ReadingOnTwoPhonesTest, ChapterClosesIfAnotherPhoneIsInTheNextOne) {
    Read({Say("One.", 2), Say("Two.", 3)});
    ContinueStory();
    ASSERT_NE(Save().CurrentProgress(), "showDialog1");
    Merge([](const CloudNode& book) { book.Child("CurrentChapterProgress").Write(1); });
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    const BookSaveData& save = UserData::Get().booksSaves.SaveOf("rainy_street");
    EXPECT_EQ(*save.currentChapterProgress, 1);
    EXPECT_EQ(save.CurrentProgress(), "showDialog1") << "the position from the other phone";
}

TEST_F(ReadingOnTwoPhonesTest, SameChapterContinuesAtThePositionOfTheOtherPhone) {
    Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4), Say("Four.", 5)});
    Save().AddRemData("kissed");
    Save().SaveProgress();
    Merge([](const CloudNode& book) {
        book.Child("CurrentProgress").Write("showDialog3");
        book.Child("RemDatas").Remove();  // removed on the other phone
    });
    game.RunFor(5);
    EXPECT_EQ(Line(), "Three.");
    EXPECT_FALSE(GameServices::Get<BooksService>().SelectedBook()->HasRemData("kissed"));
    ContinueStory();
    EXPECT_EQ(Line(), "Four.");
}

}  // namespace
}  // namespace Quenvel
