#include "story/chapter/chapter_rewards.h"

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "platform/ads_client.h"
#include "story/chapter/bonus_reward_window.h"
#include "story/chapter/chapter_finished_window.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/books/books_save_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

const EveryWindow bonus{"BonusRewardWindow", [] { WindowsManager::OpenWindow<BonusRewardWindow>(3); }};

class ChapterRewardsTest : public StoryTest {
  protected:
    void FinishChapter(int chapter) {
        Read({R"(await(dialogs.ShowDialog("The end.", "Adam", "smile", "Right")) return showDialog2())",
              "dialogs.EndDialog(0, '')"});
        Save().currentChapterProgress.Set(chapter);
        Currency().diamondsAmount.Set(10);
        TapOn();
        game.RunFor(2);
    }
    bool IsFront(const char* window) {
        const DefaultWindow* const top = WindowsManager::GetTopWindow();
        return top && top->analyticName == window;
    }
    void TapAndWait(const char* name) {
        game.Tap(name);
        game.RunFor(2);
    }
};

TEST_F(ChapterRewardsTest, TheFirstAndTheLastChapterBringDiamonds) {
    FinishChapter(0);
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_TRUE(IsFront("PackRewardWindow"));
    TapAndWait("collect");
    EXPECT_TRUE(IsFront("BonusRewardWindow"));
    TapAndWait("closeButton");
    TapAndWait("closeButton");  // of the asking for stars
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    EXPECT_EQ(Currency().diamondsAmount, 12);

    UserData::Get().premiumData.isLifetimeSubscriber.Set(true);
    FinishChapter(2);
    EXPECT_EQ(Currency().diamondsAmount, 14);
    TapAndWait("collect");
    EXPECT_FALSE(IsFront("BonusRewardWindow"));
}

TEST_F(ChapterRewardsTest, TheOthersAnAdvertisement) {
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    FinishChapter(1);
    EXPECT_EQ(Currency().diamondsAmount, 10);
    EXPECT_TRUE(IsFront("BonusRewardWindow"));
    TapAndWait("watchButton");
    EXPECT_EQ(Currency().diamondsAmount, 13);
    TapAndWait("collect");
    TapAndWait("closeButton");  // of the survey
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
}

// The diamonds and the next chapter are on disk together.
TEST_F(ChapterRewardsTest, WhoeverLeavesAtTheRewardGetsItOnce) {
    FinishChapter(0);
    game.KillHere();
    game.Restart();
    game.Start();
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_EQ(UserData::Get().booksSaves.Find("rainy_street")->currentChapterProgress, 1);
}

// A lent book is read from here on, or its preview closes and the chapter's end goes on.
TEST_F(ChapterRewardsTest, TheSecondChapterOfTheFirstBookLendsTheNext) {
    game.Start();
    UserData::Get().onboardingData.selectedBookId.Set("rainy_street");
    UserData::Get().commonData.pilotBookRated.Set(true);  // else the library asks about it now
    for (const bool isRead : {false, true}) {
        FinishChapter(1);
        for (int taps = 0; taps < 4 && !IsFront("BookPass"); ++taps) TapAndWait("closeButton");
        TapAndWait("claimButton");
        EXPECT_EQ(Save().currentChapterProgress, 2);
        if (isRead)
            TapAndWait("play");
        else
            TapAndWait("closeButton");
        EXPECT_EQ(WindowsManager::IsWindowOpen<ChapterFinishedWindow>(), !isRead);
        game.RunFor(3);
        EXPECT_EQ(GameServices::Get<BooksService>().SelectedBook()->Id(), isRead ? "night_train" : "rainy_street");
        UserData::Get().readerData.bingeReadingPassLastBookEndTime.Set(GameTimeService::Now());
    }
}

TEST_F(ChapterRewardsTest, MembersGetAsMuchForAnAdvertisementAsInTheShop) {
    game.SetRemote("EnableRewardedAdRewardPerSegment", "1");
    game.SetRemote("RewardedAdRewardPerSegmentData", {{"premMultiplier", 2}, {"rewardsForSegments", {{"default", 3}}}});
    game.Start();
    UserData::Get().premiumData.isSubscriber.Set(true);
    BonusRewardInBookChecker().Show({});
    EXPECT_EQ(WindowsManager::GetOpenWindow<BonusRewardWindow>()->parameters, 6);
}

}  // namespace
}  // namespace Quenvel
