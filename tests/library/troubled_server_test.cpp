#include "chats/content/chats_content_loader.h"
#include "chats/menu/chat_swiper_window.h"
#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "library/menu/menu_controller.h"
#include "story/chapter/chapter_finished_window.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "tests/helpers/content_server_test.h"
#include "ui/loading/loading_window.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

class TroubledServer : public ContentServerTest {
  protected:
    void Damage(const std::string& bundle) {
        fs::rename(served / "sample1" / bundle, served / "sample1/kept");
        WriteFile(served / "sample1" / bundle, "not what its manifest says");
    }
    void Repair(const std::string& bundle) { fs::rename(served / "sample1/kept", served / "sample1" / bundle); }
    bool ErrorIsShown() {
        return game.RunUntil([] { return WindowsManager::IsWindowOpen<ErrorMessageWindow>(); }, 20);
    }
    void Confirm() {
        game.RunFor(0.5);
        game.Tap("okayButton");
        game.RunFor(1);
    }
};

TEST_F(TroubledServer, DamagedCatalogShowsAnErrorAndIsLoadedAgain) {
    Damage("catalogue");
    game->Start();
    ASSERT_TRUE(ErrorIsShown());
    EXPECT_EQ(WindowsManager::GetTopWindowPath(), "ForYou/ErrorMessageWindow");
    EXPECT_FALSE(BooksService::Get().IsLoaded());
    Confirm();
    ASSERT_TRUE(ErrorIsShown()) << "it is still damaged";
    Repair("catalogue");
    Confirm();
    ASSERT_TRUE(WaitForLibrary());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<LoadingWindow>());
    EXPECT_FALSE(BooksService::Get().Catalog().allBooks.empty());
}

TEST_F(TroubledServer, ChatsAreOfferedIfTheCatalogIsMissing) {
    Damage("catalogue");
    game->Start();
    ASSERT_TRUE(ErrorIsShown());
    const auto areChatsThere = [] { return !ChatsContentLoader::Get().Characters().empty(); };
    ASSERT_TRUE(game.RunUntil(areChatsThere, 30));
    Confirm();
    ASSERT_TRUE(ErrorIsShown());
    game.Tap("otherButton");
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ChatSwiperWindow>(); }, 5));
    game.RunFor(2);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
}

TEST_F(TroubledServer, DamagedChapterReturnsToTheLibrary) {
    Damage("night_train_chapter_0");
    game.Start();
    ASSERT_TRUE(WaitForLibrary());
    MenuController::OpenBook("night_train", "test");
    ASSERT_TRUE(ErrorIsShown());
    Confirm();
    ASSERT_TRUE(WaitForLibrary());
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    EXPECT_FALSE(BooksService::Get().SelectedBook());
}

TEST_F(TroubledServer, MissingCoversDoNotDelayTheLibrary) {
    server.Silence("sample1/book_images");
    server.Silence("covers/last_ferry_menu_b.svg");
    game->Start();
    EXPECT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
}

TEST_F(TroubledServer, FailedAlternativeCoverFallsBackToTheDefault) {
    Damage("book_images");
    fs::remove_all(served / "covers");
    game.Start();
    ASSERT_TRUE(WaitForLibrary());
    const GameBook& book = *BooksService::Get().TryGetBook("last_ferry");
    EXPECT_FALSE(book.cover.Current());
    Repair("book_images");
    EXPECT_TRUE(game.RunUntil([&book] { return book.cover.Current() != nullptr; }, 40));
}

TEST_F(TroubledServer, AnotherBookOpensAfterACancelledLoad) {
    game.Start();
    ASSERT_TRUE(WaitForLibrary());
    game.RunFor(1);
    server.Silence("sample1/hero_main");
    MenuController::OpenBook("night_train", "test");
    ASSERT_TRUE(StepUntil([this] { return game.Find("home") != nullptr; }));
    server.Answer("sample1/hero_main");
    TapWhileLoading("home");
    ASSERT_TRUE(WaitForLibrary());
    MenuController::OpenBook("two_letters", "test");
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }, 20));
}

// The error appears only when the player opens the next chapter. By then it has been paid for, and that must not be
// lost.
TEST_F(TroubledServer, ChapterCanBeFinishedOffline) {
    game.Start();
    ASSERT_TRUE(WaitForLibrary());
    GameBook& book = *BooksService::Get().TryGetBook("rainy_street");
    book.Saves().currentChapterProgress.Set(1);
    book.Saves().SetCurrentProgress("showDialog3", false);
    UserData::Get().currencyData.AddTickets(5);
    const auto isRead = [] { return GameController::Find() && !DialogSystem::Get().CurrentText().empty(); };
    Damage("rainy_street_chapter_2");
    MenuController::OpenBook("rainy_street", "test");
    ASSERT_TRUE(game.RunUntil(isRead));
    game->engine.http.SetReachable(false);
    game.RunFor(20);
    EXPECT_TRUE(isRead());
    EXPECT_FALSE(WindowsManager::GetTopWindow());

    GameController::Get().FinishChapter(EndContentType::None, "");
    for (int offers = 0; offers < 10 && !WindowsManager::IsWindowOpen<ChapterFinishedWindow>(); ++offers) {
        game.RunFor(1);
        if (game.Find("closeButton")) game.Tap("closeButton");
    }
    game.RunFor(0.5);
    const int tickets = UserData::Get().currencyData.ticketsAmount;
    game.Tap("payAndPlay");
    ASSERT_TRUE(ErrorIsShown());
    game.Picture("next_chapter_missing");
    game->engine.http.SetReachable(true);
    Repair("rainy_street_chapter_2");
    Confirm();
    ASSERT_TRUE(WaitForLibrary());
    MenuController::OpenBook("rainy_street", "test");
    EXPECT_TRUE(game.RunUntil(isRead));
    EXPECT_EQ(UserData::Get().currencyData.ticketsAmount, tickets - 1);
}

// The splash screen stays open until the book from the campaign opens, but must not hide the error message.
TEST_F(TroubledServer, BookFromACampaignOpensWhenTheCatalogIsLoaded) {
    Damage("catalogue");
    LocalSettings::ThisRun().campaignName = "spring_bookid_night_train";
    game->Start();
    ASSERT_TRUE(ErrorIsShown());
    game.RunFor(0.5);
    game.Picture("promised_book_trouble");
    Repair("catalogue");
    Confirm();
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }, 20));
}

}  // namespace
}  // namespace Quenvel
