#include "economy/shop/shop_defaults.h"
#include "platform/ads_client.h"
#include "platform/cloud_sync.h"
#include "story/customization/customization_window.h"
#include "tests/story/story_test.h"
#include "ui/sound/sound_manager.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/small_sections.h"

namespace Quenvel {
namespace {

class ReadingOnTwoDevicesTest : public StoryTest {
  protected:
    CloudSync sync{nullptr};

    // Merges changes that the player has made in this book on another device.
    void Merge(const std::function<void(const CloudNode& book)>& change) {
        const CloudNode player = CloudPlatformService::Player();
        const boost::json::value before = *player.Read();
        change(player.Child("userdata").Child("booksSaves").Child("saves").Child("rainy_street"));
        sync.DataMerged.Raise(before, *player.Read());
    }
};

// The progress here since the last save point must not be stored in the new chapter.
TEST_F(ReadingOnTwoDevicesTest, ChapterClosesIfAnotherDeviceIsInTheNextOne) {
    Read({Say("One.", 2), Say("Two.", 3)});
    ContinueStory();
    ASSERT_NE(Save().CurrentProgress(), "showDialog1");
    Merge([](const CloudNode& book) { book.Child("CurrentChapterProgress").Write(1); });
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    const BookSaveData& save = UserData::Get().booksSaves.SaveOf("rainy_street");
    EXPECT_EQ(*save.currentChapterProgress, 1);
    EXPECT_EQ(save.CurrentProgress(), "showDialog1") << "the position from the other device";
}

TEST_F(ReadingOnTwoDevicesTest, SameChapterContinuesAtThePositionOfTheOtherDevice) {
    Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4), Say("Four.", 5)});
    Save().AddRemData("kissed");
    Save().SaveProgress();
    Merge([](const CloudNode& book) {
        book.Child("CurrentProgress").Write("showDialog3");
        book.Child("RemDatas").Remove();  // removed on the other device
    });
    game.RunFor(5);
    EXPECT_EQ(Line(), "Three.");
    EXPECT_FALSE(BooksService::Get().SelectedBook()->HasRemData("kissed"));
    ContinueStory();
    EXPECT_EQ(Line(), "Four.");
}

TEST_F(ReadingOnTwoDevicesTest, OpenWardrobeClosesAndHeroWearsTheClothesFromTheOtherDevice) {
    Read({Say("One.", 2), R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="main_casual", nextBlock=showDialog3 },
                                                                         { name="main_dress_red", nextBlock=showDialog3 } })))",
          Say("Three.", 4)});
    GameBook& book = *BooksService::Get().SelectedBook();
    const auto hero = [&book] { return book.FindHeroByKey("MAINHERO"); };
    hero()->SelectBody(0);
    hero()->SelectClothes("main_casual");
    book.SaveHeroState(*hero());
    ContinueStory();
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    Merge([](const CloudNode& saved) {
        saved.Child("CurrentProgress").Write("showDialog3");
        saved.Child("HeroSavedDatas").Child("hero_main").Child("ClothesName").Write("main_dress_red");
    });
    game.RunFor(5);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_EQ(Line(), "Three.");
    EXPECT_EQ(hero()->Clothes()->Name(), "main_dress_red");
}

TEST_F(ReadingOnTwoDevicesTest, ShopStaysOpenAndTheStoryWaits) {
    for (const bool isNextChapter : {false, true}) {
        SCOPED_TRACE(isNextChapter ? "the other device is in the next chapter" : "both are in the same chapter");
        Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4)});
        ShopDefaults::OpenShop("test");
        game.RunFor(1);
        Merge([isNextChapter](const CloudNode& book) {
            book.Child("CurrentProgress").Write("showDialog3");
            if (isNextChapter) book.Child("CurrentChapterProgress").Write(1);
        });
        game.RunFor(15);
        ASSERT_TRUE(WindowsManager::GetTopWindow());
        EXPECT_EQ(WindowsManager::GetTopWindow()->analyticName, "Shop");
        game.Press(Key::Escape);
        game.RunFor(5);
        EXPECT_EQ(ScenesService::IsMenuSceneActive(), isNextChapter);
        if (!isNextChapter) EXPECT_EQ(Line(), "Three.");
    }
}

// The offer to go back stays open at the end of the chapter. Meanwhile, the player reads on with another device.
TEST_F(ReadingOnTwoDevicesTest, EndOfAChapterDoesNotSkipTheOneOnTheOtherDevice) {
    Read({R"(await(dialogs.ShowDialog("Well?", "Adam", "", "Right", {
              { id=1, type="Free", text="No.", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog2 } })))",
          "dialogs.EndDialog(0, '')"});
    ContinueStory();
    Take("0");
    game.RunFor(1);
    ASSERT_EQ(WindowsManager::GetTopWindow()->analyticName, "GoBackWindow");
    Merge([](const CloudNode& book) {
        book.Child("CurrentChapterProgress").Write(1);
        book.Child("CurrentProgress").Write("showDialog7");
    });
    game.Tap("closeButton");
    game.RunFor(5);
    const BookSaveData& save = UserData::Get().booksSaves.SaveOf("rainy_street");
    EXPECT_EQ(*save.currentChapterProgress, 1);
    EXPECT_EQ(save.CurrentProgress(), "showDialog7");
    EXPECT_TRUE(UserData::Get().progressionData.lastID->starts_with("rainy_street|"));
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
}

TEST_F(ReadingOnTwoDevicesTest, SoundsResumeAfterAnAdDuringWhichTheStoryHasMovedOn) {
    AdsClient::Get().play = [](AdType) -> Task<bool> {
        co_await Seconds(5);
        co_return true;
    };
    game.Start();
    UserData::Get().SetCurrentSegment(PaySegment::HighNP);
    UserData::Get().booksSaves.SaveOf("rainy_street").currentChapterProgress.Set(1);  // the first chapter has no ads
    Read({Say("One.", 2),
          R"(await(dialogs.PlayMusicOnce("small_bell")) await(dialogs.WaitClick()) await(dialogs.ShowInterstialAd()))",
          Say("Three.", 4)});
    const auto isRinging = [] { return SoundManager::Get().IsPlaying("small_bell"); };
    ContinueStory();
    game.Tap("tapArea");
    game.RunFor(2);
    EXPECT_TRUE(isRinging()) << "paused";
    Merge([](const CloudNode& book) { book.Child("CurrentProgress").Write("showDialog3"); });
    game.RunFor(5);
    EXPECT_EQ(Line(), "Three.");
    EXPECT_FALSE(isRinging());
}

}  // namespace
}  // namespace Quenvel
