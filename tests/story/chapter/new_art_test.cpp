#include "core/config/remote_config_provider.h"
#include "story/chapter/new_art_announce_window.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

const EveryWindow window{"NewArtAnnounceWindow", [] { WindowsManager::OpenWindow<NewArtAnnounceWindow>(); }};

class NewArtTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return !Line().empty() || WindowsManager::GetTopWindow(); }
    static GameBook& Book() { return *BooksService::Get().TryGetBook("rainy_street"); }
    // Opens a redesigned book whose hero was dressed in the old artwork.
    void ReadRedesignedBook(const char* config) {
        game.Start();
        ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
        RemoteConfigProvider::Get().Override(keys::RedesignedAssetNamesData, config);
        Book().record.redesigned = true;
        Book().Saves().heroSavedDatas.Put("hero_main", {.ID = "hero_main", .ClothesName = "old_coat"});
        Read({Say("Hello.", 2)});
        game.RunFor(1);
    }
    static bool IsOpen() { return WindowsManager::IsWindowOpen<NewArtAnnounceWindow>(); }
};

TEST_F(NewArtTest, HeroKeepsTheCoatAndRewardIsGivenOnce) {
    ReadRedesignedBook(
        R"({"RewardAmount": 10, "RedesignedArtItems": {"old_coat": "new_coat", "new_coat": "main_coat_grey"},
                    "RedesignedCharactersIds": {"hero_main": "hero_heroine"}})");
    EXPECT_EQ(Book().Saves().heroSavedDatas.Find("hero_heroine")->ClothesName, "main_coat_grey");
    EXPECT_EQ(Book().Saves().heroSavedDatas.Find("hero_main")->ClothesName, "old_coat");

    ASSERT_TRUE(IsOpen());
    game.Picture("new_art");
    const int diamonds = Currency().diamondsAmount;
    game.Tap("collectRewardButton");
    game.Tap("collectRewardButton");
    game.RunFor(1);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Currency().diamondsAmount, diamonds + 10);
    game.Picture("new_art_reward");
    game.Tap("collect");
    OpenScene();
    game.RunFor(1);
    EXPECT_FALSE(IsOpen());
}

TEST_F(NewArtTest, MissingRewardIsNeitherShownNorMarkedAsClaimed) {
    ReadRedesignedBook("{}");
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(game.Find("collectRewardButton"), nullptr);
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(UserData::Get().readerData.rewardForReadingRedesignedBookClaimed);
}

}  // namespace
}  // namespace Quenvel
