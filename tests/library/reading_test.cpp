#include <gmock/gmock.h>

#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "story/dialogue/dialog_system.h"
#include "support/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

TEST(Library, ATapOnACoverAnotherAndTheChapterOpens) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    BooksService& books = *GameServices::Get<BooksService>();
    GameBook& book = *books.TryGetBook("rainy_street");
    book.Saves().playerName.Set("Ann");
    book.Saves().SetCurrentProgress("showDialog1", false);  // the hero is dressed

    game.Tap(*game.Find("Recommended")->FindNode("book"));
    game.RunFor(0.5);
    game.Tap("play");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive() && DialogSystem::Instance(); }));
    game.RunFor(2);
    game.Picture("reading");
    EXPECT_EQ(books.SelectedBook(), &book);
    EXPECT_EQ(book.CurrentChapter()->Index(), 0);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);

    book.Saves().SetCurrentProgressPercent(0.5f, false);
    GameServices::Get<ScenesService>()->LoadMenuScene();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(1);
    game.Picture("library_after_reading");
    EXPECT_EQ(books.SelectedBook(), nullptr);
    EXPECT_EQ(book.CurrentChapter(), nullptr);
    EXPECT_THAT(game.Texts(), testing::Contains("Read on"));
    EXPECT_NEAR(dynamic_cast<ProgressBar*>(game.Find("MyBooks")->FindNode("progress"))->Filled(), 0.5 / 3, 0.01);
}

}  // namespace
}  // namespace Quenvel
