#include <gmock/gmock.h>

#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/preview/book_preview_model.h"
#include "platform/ads_client.h"
#include "story/dialogue/dialog_system.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

TEST(Library, TwoTapsOpenTheChapter) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    // Its pop-up would appear at the second visit to the menu.
    RemoteConfigProvider::Get().Override(keys::EnableEmailSubscription, "0");
    BooksService& books = BooksService::Get();
    GameBook& book = *books.TryGetBook("rainy_street");
    book.Saves().playerName.Set("Ann");
    book.Saves().SetCurrentProgress("showDialog1", false);  // after the player has dressed the hero
    game.RunFor(0.5);

    game.Tap(*game.Find("Recommended")->FindNode("book"));
    game.RunFor(0.5);
    game.Tap("play");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive() && DialogSystem::Find(); }));
    game.RunFor(2);
    game.Picture("reading");
    EXPECT_EQ(books.SelectedBook(), &book);
    EXPECT_EQ(book.CurrentChapter()->Index(), 0);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);

    book.Saves().currentChapterProgress.Set(1);
    book.Saves().SetCurrentProgressPercent(0.5f, false);
    ScenesService::Get().LoadMenuScene();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(1);
    game.Picture("library_after_reading");
    EXPECT_EQ(books.SelectedBook(), nullptr);
    EXPECT_EQ(book.CurrentChapter(), nullptr);
    EXPECT_THAT(game.Texts(), testing::Contains("Read on"));
    EXPECT_NEAR(dynamic_cast<ProgressBar*>(game.Find("MyBooks")->FindNode("progress"))->Filled(), 1. / 3, 0.01)
        << "whole chapters count";
}

TEST(Library, AdUnlocksTheChapterEvenIfThePreviewWasClosed) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    GameBook& book = *BooksService::Get().TryGetBook("rainy_street");
    book.Saves().currentChapterProgress.Set(1);
    book.Saves().lastPaidChapterIndex.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(0);
    game.RunFor(1);
    const Promise<bool> watched;
    AdsClient::Get().play = [&watched](AdType) -> Task<bool> { co_return co_await watched; };

    MenuController::OpenBookPreview(book.Id(), "test");
    game.Tap("playForAd");
    game.RunFor(0.5);
    WindowsManager::GetTopWindow()->Close();
    game.RunFor(1);
    watched.Set(true);
    game.RunFor(1);
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    MenuController::OpenBookPreview(book.Id(), "test");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("play"));
}

TEST(Library, RestartingAChapterCostsATicket) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    GameBook& book = *BooksService::Get().TryGetBook("rainy_street");
    book.Saves().currentChapterProgress.Set(1);
    book.Saves().lastPaidChapterIndex.Set(2);
    book.Saves().SetCurrentProgress("showDialog7", false);

    MenuController::OpenBookPreview(book.Id(), "test");
    game.RunFor(0.5);
    game.Picture("preview_started");
    game.Tap("startOver");
    game.RunFor(0.5);
    game.Picture("preview_start_over");
    EXPECT_FALSE(game.Find("restartChapterForAd")) << "only with `EnableAdsAllIn`";
    game.Tap("restartChapter");
    game.RunFor(0.5);
    EXPECT_EQ(book.Saves().CurrentProgress(), "showDialog7") << "without a ticket";
    UserData::Get().currencyData.AddTickets(1);
    game.Tap("restartChapter");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    EXPECT_EQ(book.ChapterProgress(), 1);
    EXPECT_EQ(book.CurrentChapter()->Index(), 1);
    EXPECT_EQ(book.Saves().CurrentProgress(), "start");
    EXPECT_EQ(UserData::Get().currencyData.ticketsAmount, 0);
}

// The end of a chapter and the preview of the book must ask for the same price.
TEST(Library, UnlimitedReadingOpensOnlyTheChaptersThatWereBegun) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    GameBook& book = *BooksService::Get().TryGetBook("rainy_street");
    const BookPreviewModel preview(book, "test");
    book.Saves().currentChapterProgress.Set(1);
    UserData::Get().readerData.isUnlimitedReader.Set(true);
    MenuController::OpenBook(book.Id(), "test");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    UserData::Get().readerData.isUnlimitedReader.Set(false);
    EXPECT_FALSE(preview.NeedsPayment());
    book.CompleteChapter();
    EXPECT_TRUE(preview.NeedsPayment());
}

TEST(Library, MenuOpensThePendingBook) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    GameManager::Get().PendingBookId = "night_train";
    ScenesService::Get().LoadMenuScene();
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), "night_train");
    EXPECT_EQ(GameManager::Get().PendingBookId, "");
}

// The catalog may have been replaced, or the player has finished the book on another device.
TEST(Library, MenuOpensIfThePendingBookHasNoMoreChapters) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    GameBook& finished = *BooksService::Get().TryGetBook("night_train");
    finished.Saves().currentChapterProgress.Set(finished.ChapterCount());
    for (const char* const pending : {"harbour_lights", "night_train"}) {
        SCOPED_TRACE(pending);
        GameManager::Get().PendingBookId = pending;
        ScenesService::Get().LoadMenuScene();
        game.RunFor(1);
        EXPECT_TRUE(WindowsManager::IsWindowOpen<BooksMenuWindow>());
    }
}

}  // namespace
}  // namespace Quenvel
