#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "engine/net/json_lines.h"
#include "platform/store_review.h"
#include "support/rate_us_window.h"
#include "support/survey_window.h"
#include "tests/story/chapter/story_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/legal/web_page_window.h"
#include "ui/links.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;

const EveryWindow windows[] = {
    {"RateUsWindow", [] { WindowsManager::OpenWindow<RateUsWindow>({}); }},
    {"SurveyWindow", [] { WindowsManager::OpenWindow<SurveyWindow>({}); }},
};

TEST(RateUsSchedule, AsksAfterThreeFiveAndNineChaptersThenAfterEveryFifth) {
    const struct {
        int due, read, next;
        bool isShown;
    } cases[] = {{0, 0, 3, false}, {0, 20, 3, false}, {3, 2, 3, false},  {2, 2, 5, true},
                 {3, 3, 5, true},  {3, 20, 5, true},  {5, 4, 5, false},  {5, 5, 9, true},
                 {9, 8, 9, false}, {9, 20, 25, true}, {25, 25, 30, true}};
    for (const auto& [due, read, next, isShown] : cases) {
        const auto step = AdvanceRateUs(due, read).value_or(RateUsStep{due, false});
        EXPECT_EQ(step.next, next) << due << " " << read;
        EXPECT_EQ(step.isShown, isShown) << due << " " << read;
    }
}

class RateUsTest : public testing::Test {
  protected:
    StoryGame game;

    void SetUp() override {
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        UserData::Get().currencyData.diamondsAmount.Set(0);
        UserData::Get().premiumData.isMarketing.Set(true);
    }
    std::size_t Reviews() { return ReadJsonLines(game.folder / "cloud" / "outbox" / "store.jsonl").size(); }
    std::string Panel() {
        for (const char* const panel : {"ratePopup", "sorryPopup", "incentivePopup"})
            if (game.Find(panel)) return panel;
        return "closed";
    }
};

TEST_F(RateUsTest, RatingLeadsToThanksTheStoreOrAReward) {
    const struct {
        const char* stars;
        bool isAlternative, mayReview, hasIncentive;
        const char* panel;
        std::size_t reviews;
    } cases[] = {{"1", false, true, true, "sorryPopup", 0},    {"3", true, true, true, "sorryPopup", 0},
                 {"4", false, true, true, "closed", 1},        {"4", false, false, true, "ratePopup", 0},
                 {"5", false, true, false, "closed", 1},       {"5", false, true, true, "incentivePopup", 0},
                 {"4", true, false, true, "incentivePopup", 1}};
    for (const auto& [stars, isAlternative, mayReview, hasIncentive, panel, reviews] : cases) {
        SCOPED_TRACE(fmt::format("{} stars, alternative flow: {}, store review: {}, reward: {}", stars, isAlternative,
                                 mayReview, hasIncentive));
        const RateUsConfig config{.WindowParams = {.ShowNativePopup = mayReview,
                                                   .IncentiveEnabled = hasIncentive,
                                                   .IncentiveReward = 20,
                                                   .AlternativeFlowEnabled = isAlternative}};
        RemoteConfigProvider::Get().Override(keys::RateUsData, ToJson(config));
        const std::size_t before = Reviews();
        int closed = 0;
        WindowsManager::OpenWindow<RateUsWindow>(config.WindowParams, "test", [&closed] { ++closed; });
        game.RunFor(0.6);
        game.Tap(stars);
        if (game.Find("1")) game.Tap("1");  // ignored, because only the first choice counts
        game.RunFor(2);
        EXPECT_EQ(Panel(), panel);
        EXPECT_EQ(Reviews() - before, reviews);
        if (Panel() != "closed") {
            game.Tap("closeButton");
            game.RunFor(0.6);
        }
        if (Panel() == "incentivePopup") {  // closing the window claimed the reward
            game.Tap("incentiveButton");
            game.RunFor(2);
            EXPECT_EQ(closed, 0) << "the reward must be shown first";
            game.Tap("collect");
            game.RunFor(0.6);
        }
        EXPECT_EQ(closed, 1);
    }
    EXPECT_TRUE(UserData::Get().rateData.gaveRate);
    EXPECT_EQ(UserData::Get().rateData.nextRequestNumber, -1);
}

TEST_F(RateUsTest, TapWhileTheStarsAppearDoesNotRate) {
    WindowsManager::OpenWindow<RateUsWindow>({});
    game.RunFor(0.4);
    game->engine.stage.input.Tap(*game.Find("3"));
    EXPECT_FALSE(UserData::Get().rateData.gaveRate);
}

TEST_F(RateUsTest, RewardIsGrantedOnceEvenIfTheGameIsClosedInTheStore) {
    const RateUsWindowParams params{.ShowNativePopup = true, .IncentiveEnabled = true, .IncentiveReward = 20};
    RemoteConfigProvider::Get().Override(keys::RateUsData, ToJson(RateUsConfig{.WindowParams = params}));
    WindowsManager::OpenWindow<RateUsWindow>(params);
    game.RunFor(0.6);
    game.Tap("5");
    game.RunFor(2);
    game.Picture("rate_incentive");
    game.Tap("incentiveButton");
    game.RunFor(0.1);
    game.Restart();
    game.Begin();
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, 20);
}

TEST_F(RateUsTest, WindowClosesIfTheStoreDoesNotRespond) {
    StoreReview::Get().isForcedToFail = true;
    WindowsManager::OpenWindow<RateUsWindow>({.ShowNativePopup = true});
    game.RunFor(0.6);
    game.Tap("5");
    game.RunFor(2);
    EXPECT_EQ(Panel(), "closed");
}

TEST_F(RateUsTest, MenuDoesNotAskOnTheDayOnWhichABookHasAsked) {
    UserData::Get().readerData.numberOfReadChapters.Set(3);
    UserData::Get().rateData.nextRequestNumber.Set(3);
    RemoteConfigProvider::Get().Override(keys::RateUsData, ToJson(RateUsConfig{.Chapters = {1}}));
    BooksService::Get().SetSelectedBook(&StoryGame::Book("two_letters"));
    const auto isAsked = [this](const char* checker) {
        PopUpQueue queue({checker});
        queue.Show({});
        game.RunFor(0.6);
        const bool isOpen = WindowsManager::IsWindowOpen<RateUsWindow>();
        WindowsManager::CloseAllWindows();
        return isOpen;
    };
    EXPECT_TRUE(isAsked("RateUsWindowInBookChecker"));
    EXPECT_FALSE(isAsked("RateUsChecker"));
    game->engine.loop.SetNow(game->engine.loop.Now().PlusSeconds(24 * 3600));
    EXPECT_TRUE(isAsked("RateUsChecker"));
}

TEST_F(RateUsTest, SurveyIsOfferedOncePerVersion) {
    PopUpQueue queue({"SurveyWindowInBookChecker"});
    GameBook& book = StoryGame::Book("two_letters");
    BooksService& books = BooksService::Get();
    books.SetSelectedBook(&book);
    const auto isShown = [&](int chapter, const char* version, const char* inBooks = "[]") {
        book.Saves().currentChapterProgress.Set(chapter - 1);
        RemoteConfigProvider::Get().Override(
            keys::SurveyWindowData,
            fmt::format(R"({{"Version": "{}", "Url": "https://example.org/survey?a=1", "ShowAfterChapter": [2],
                             "ShowInBook": {}}})",
                        version, inBooks));
        queue.Show({});
        game.RunFor(0.6);
        return WindowsManager::IsWindowOpen<SurveyWindow>();
    };
    EXPECT_FALSE(isShown(1, "1"));
    EXPECT_FALSE(isShown(2, "1", R"(["last_ferry"])"));
    EXPECT_TRUE(isShown(2, "1", R"(["two_letters"])"));
    std::string address;
    Links::Get().Opening.Connect([&address](const std::string& opened) { address = opened; });
    game.Tap("fillButton");
    game.RunFor(0.6);
    EXPECT_EQ(address, fmt::format("https://example.org/survey?a=1&user={}&book={}", CloudAccounts::Get().UserId(),
                                   books.GetLastReadBook()->Id()));
    ASSERT_TRUE(WindowsManager::IsWindowOpen<WebPageWindow>());
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<SurveyWindow>());
    EXPECT_FALSE(isShown(2, "1"));
    EXPECT_TRUE(isShown(2, "2"));
    game.RunFor(10);
    EXPECT_THAT(game.EventValues("link_pressed", "link"), testing::ElementsAre(address));
}

}  // namespace
}  // namespace Quenvel
