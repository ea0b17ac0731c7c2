#include "story/chapter/chapter_finished_window.h"

#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "platform/ads_client.h"
#include "story/chapter/game_controller.h"
#include "tests/story/chapter/story_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

const EveryWindow chapterEnd{"ChapterFinishedWindow", [] {
                                 BooksService::Get().SetSelectedBook(&StoryGame::Book("rainy_street"));
                                 WindowsManager::OpenWindow<ChapterFinishedWindow>("test");
                             }};

// At the end of the first chapter of a book.
struct ChapterEndTest : testing::Test {
    StoryGame game;
    GameBook& book = StoryGame::Book("rainy_street");
    UserData& data = UserData::Get();

    ChapterEndTest() {
        AdsClient::Get().forced = AdsClient::Forced::Watched;
        BooksService::Get().SetSelectedBook(&book);
        book.Saves().currentChapterProgress.Set(1);
    }
    void Open() {
        WindowsManager::OpenWindow<ChapterFinishedWindow>("test");
        game.RunFor(0.5);
    }
    int PaidChapters() { return book.Saves().lastPaidChapterIndex; }
};

TEST_F(ChapterEndTest, ShowsTheButtonThatFitsThePlayer) {
    struct Case {
        const char* name;
        std::function<void()> arrange;
        const char* button;
        int ticketsAfter;
    };
    const std::vector<Case> cases{
        {"no ticket", [] {}, "playForAd", 0},
        {"tickets", [this] { data.currencyData.AddTickets(2); }, "payAndPlay", 1},
        {"unlimited reading", [this] { data.readerData.isUnlimitedReader.Set(true); }, "play", 1},
        {"a pass",
         [this] {
             data.readerData.isUnlimitedReader.Set(false);
             data.bookPassData.passes.push_back([](const std::string&) { return GameTimeService::Now().PlusDays(1); });
         },
         "play", 1},
        {"a pass and a paid chapter", [this] { book.Saves().lastPaidChapterIndex.Set(2); }, "play", 1},
    };
    for (const Case& row : cases) {
        SCOPED_TRACE(row.name);
        book.Saves().lastPaidChapterIndex.Set(1);
        row.arrange();
        Open();
        for (const char* const button : {"play", "payAndPlay", "playForAd", "keyFree"})
            EXPECT_EQ(game.Find(button) != nullptr, std::string(button) == row.button) << button;
        game.Tap(row.button);
        ASSERT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
        GameController::Get().Destroy();
        game.RunFor(0.1);
        EXPECT_EQ(data.currencyData.ticketsAmount, row.ticketsAfter);
        EXPECT_EQ(PaidChapters(), 2);
    }
}

TEST_F(ChapterEndTest, NextChapterOpensAutomaticallyOnce) {
    data.currencyData.AddTickets(5);
    Open();
    game.Picture("chapter_end");
    FrameLoop::Get().SetFocused(false);  // pauses the countdown
    game.RunFor(15);
    FrameLoop::Get().SetFocused(true);
    game.RunFor(8);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    game.RunFor(12);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    EXPECT_EQ(data.currencyData.ticketsAmount, 4);
}

TEST_F(ChapterEndTest, ChapterPaidOnAnotherDeviceIsNotPaidAgain) {
    data.currencyData.AddTickets(5);
    Open();
    book.Saves().lastPaidChapterIndex.Set(2);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    game.RunFor(20);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>());
    EXPECT_EQ(data.currencyData.ticketsAmount, 5);
}

TEST_F(ChapterEndTest, ChapterPaidOnAnotherDeviceNeedsNoSecondAd) {
    AdsClient::Get().forced = AdsClient::Forced::LeftEarly;
    book.Saves().lastPaidChapterIndex.Set(1);
    Open();
    game.Tap("playForAd");
    game.RunFor(3);
    ASSERT_TRUE(game.Find("playForAd"));
    book.Saves().lastPaidChapterIndex.Set(2);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_TRUE(game.Find("play"));
    game.RunFor(15);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChapterFinishedWindow>()) << "the countdown has ended with the tap";
}

// Players without a ticket wait here for the next free one.
TEST_F(ChapterEndTest, TicketThatArrivesReplacesTheAd) {
    Open();
    ASSERT_TRUE(game.Find("playForAd"));
    data.currencyData.AddTickets(1);
    EXPECT_FALSE(game.Find("playForAd"));
    game.Tap("payAndPlay");
    ASSERT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
    EXPECT_EQ(data.currencyData.ticketsAmount, 0);
}

TEST_F(ChapterEndTest, AdOpensTheChapterEvenAfterThePlayerHasLeft) {
    AdsClient::Get().forced.reset();
    AdsClient::Get().play = [](AdType) -> Task<bool> {
        co_await Seconds(3);
        co_return true;
    };
    book.Saves().lastPaidChapterIndex.Set(1);
    Open();
    game.Tap("playForAd");
    game.Tap("homeButton");
    game.RunFor(5);
    EXPECT_EQ(PaidChapters(), 2);
}

TEST_F(ChapterEndTest, CountdownDisappearsIfThePlayerLeavesTheAd) {
    AdsClient::Get().forced = AdsClient::Forced::LeftEarly;
    Open();
    EXPECT_TRUE(game.Find("countdown"));
    game.Tap("playForAd");
    game.RunFor(1);
    EXPECT_TRUE(game.Find("playForAd"));
    EXPECT_FALSE(game.Find("countdown"));
}

}  // namespace
}  // namespace Quenvel
