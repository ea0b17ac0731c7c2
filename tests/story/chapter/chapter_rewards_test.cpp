#include "story/chapter/chapter_rewards.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "economy/shop/composed_shop_window.h"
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
        if (!GameManager::Get().StartupCompleted) game.Start();
        UserData::Get().booksSaves.SaveOf("rainy_street").currentChapterProgress.Set(chapter);
        Read({Say("The end.", 2), "dialogs.EndDialog(0, '')"});
        Currency().diamondsAmount.Set(10);
        ContinueStory();
        game.RunFor(2);
    }
    bool IsInFront(const char* window) {
        const DefaultWindow* const top = WindowsManager::GetTopWindow();
        return top && top->analyticName == window;
    }
    void TapAndWait(const char* name) {
        game.Tap(name);
        game.RunFor(2);
    }
};

TEST_F(ChapterRewardsTest, FirstAndLastChapterGiveDiamonds) {
    FinishChapter(0);
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_TRUE(IsInFront("PackRewardWindow"));
    TapAndWait("collect");
    EXPECT_TRUE(IsInFront("BonusRewardWindow"));
    TapAndWait("closeButton");
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    EXPECT_EQ(Currency().diamondsAmount, 12);

    UserData::Get().premiumData.isLifetimeSubscriber.Set(true);
    FinishChapter(2);
    EXPECT_EQ(Currency().diamondsAmount, 14);
    TapAndWait("collect");
    EXPECT_FALSE(IsInFront("BonusRewardWindow"));
}

// The next chapter is already saved while these windows are open.
TEST_F(ChapterRewardsTest, WindowsAfterAChapterAreReportedForThatChapter) {
    game.SetRemoteValue("RateUsData", boost::json::object{{"Chapters", boost::json::array{1}}});
    FinishChapter(0);
    TapAndWait("collect");
    EXPECT_EQ(GetScreenPath(), "book_rainy_street_ch1_d2/BonusRewardWindow");
    TapAndWait("closeButton");
    TapAndWait("closeButton");  // of the rating window
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    TapAndWait("homeButton");
    std::map<std::string, boost::json::object> last;
    for (const boost::json::object& event : game.Events())
        last[event.at("event").as_string().c_str()] = event.at("parameters").as_object();
    EXPECT_EQ(last["window_close"]["open_progress"], 2);       // the rating window
    EXPECT_EQ(last["chapter_closed_2"]["open_progress"], -1);  // the page of the next chapter
    EXPECT_EQ(last["chapter_closed_2"]["language"], "en");
    EXPECT_FALSE(last["section_shown_2"].contains("open_progress"));
}

TEST_F(ChapterRewardsTest, OtherChaptersOfferAnAd) {
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    FinishChapter(1);
    EXPECT_EQ(Currency().diamondsAmount, 10);
    EXPECT_TRUE(IsInFront("BonusRewardWindow"));
    TapAndWait("watchButton");
    EXPECT_EQ(Currency().diamondsAmount, 13);
    TapAndWait("collect");
    TapAndWait("closeButton");  // of the survey
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
}

// The diamonds and the next chapter are saved at the same time.
TEST_F(ChapterRewardsTest, RewardIsGivenOnceIfTheGameIsKilled) {
    FinishChapter(0);
    game.SimulateKill();
    game.Restart();
    game.Start();
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_EQ(UserData::Get().booksSaves.Find("rainy_street")->currentChapterProgress, 1);
}

// The player either starts the lent book or closes its preview, which continues the end of the chapter.
TEST_F(ChapterRewardsTest, SecondChapterOfTheFirstBookLendsAnotherBook) {
    game.SetRemoteValue("EnableContentRelease", "0");  // books of which only the free chapter is out aren't lent
    game.Start();
    UserData::Get().onboardingData.selectedBookId.Set("rainy_street");
    UserData::Get().commonData.pilotBookRated.Set(true);  // otherwise the library would ask for a rating
    for (const bool isStarted : {false, true}) {
        FinishChapter(1);
        for (int taps = 0; taps < 4 && !IsInFront("BookPass"); ++taps) TapAndWait("closeButton");
        TapAndWait("claimButton");
        EXPECT_EQ(Save().currentChapterProgress, 2);
        if (isStarted)
            TapAndWait("play");
        else
            TapAndWait("closeButton");
        EXPECT_EQ(WindowsManager::IsWindowOpen<ChapterFinishedWindow>(), !isStarted);
        game.RunFor(3);
        EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), isStarted ? "night_train" : "rainy_street");
        UserData::Get().readerData.bingeReadingPassLastBookEndTime.Set(GameTimeService::Now());
    }
}

TEST_F(ChapterRewardsTest, MembersGetTheSameRewardForAnAdAsInTheShop) {
    game.SetRemoteValue("EnableRewardedAdRewardPerSegment", "1");
    game.SetRemoteValue("RewardedAdRewardPerSegmentData",
                        {{"premMultiplier", 2}, {"rewardsForSegments", {{"default", 3}}}});
    game.Start();
    UserData::Get().premiumData.isSubscriber.Set(true);
    BonusRewardInBookChecker().Show({});
    EXPECT_EQ(WindowsManager::GetOpenWindow<BonusRewardWindow>()->parameters, 6);
}

TEST_F(ChapterRewardsTest, NoAdIsOfferedForZeroDiamonds) {
    game.SetRemoteValue("EnableRewardedAdRewardPerSegment", "1");
    game.SetRemoteValue("RewardedAdRewardPerSegmentData", {{"rewardsForSegments", {{"default", 0}}}});
    FinishChapter(1);
    EXPECT_FALSE(IsInFront("BonusRewardWindow"));
    WindowsManager::OpenWindow<ComposedShopWindow>("test");
    game.RunFor(1);
    EXPECT_TRUE(game.Find("adTicketsPanel"));
    EXPECT_FALSE(game.Find("adDiamondsPanel"));
}

}  // namespace
}  // namespace Quenvel
