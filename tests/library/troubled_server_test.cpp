#include <gtest/gtest.h>

#include <thread>

#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "tests/content/content_test.h"
#include "tests/support/test_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

// The shipped content on a web server of this machine, with something wrong.
class TroubledServer : public testing::Test {
  protected:
    TroubledServer() {
        char* const program = SDL_GetBasePath();
        const fs::path content = fs::path(program) / "content_server";
        SDL_free(program);
        fs::create_directories(served);
        fs::copy(content, served, fs::copy_options::recursive);
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", server.Address()));
    }
    void Damage(const std::string& bundle) {
        fs::rename(served / "sample1" / bundle, served / "sample1/kept");
        WriteFile(served / "sample1" / bundle, "not what its manifest says");
    }
    void Repair(const std::string& bundle) { fs::rename(served / "sample1/kept", served / "sample1" / bundle); }
    bool LibraryStands() {
        return game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }, 20);
    }
    bool MessageStands() {
        return game.RunUntil([] { return WindowsManager::IsWindowOpen<ErrorMessageWindow>(); }, 20);
    }
    void Confirm() {
        WindowsManager::GetOpenWindow<ErrorMessageWindow>()->Close();
        game.RunFor(1);
    }

    TestGame game;
    const fs::path served = game.folder / "served";
    FolderServer server{served};
};

TEST_F(TroubledServer, ADamagedCatalogueIsToldAndLoadedAgain) {
    Damage("catalogue");
    game->Start();
    ASSERT_TRUE(MessageStands());
    EXPECT_FALSE(GameServices::Get<BooksService>()->IsLoaded());
    Confirm();
    ASSERT_TRUE(MessageStands()) << "it is still damaged";
    Repair("catalogue");
    Confirm();
    ASSERT_TRUE(LibraryStands());
    EXPECT_EQ(GameServices::Get<BooksService>()->Catalog().allBooks.size(), 12u);
}

TEST_F(TroubledServer, ADamagedChapterLeadsBackToTheLibrary) {
    Damage("night_train_chapter_0");
    game.Start();
    ASSERT_TRUE(LibraryStands());
    MenuController::OpenBook("night_train", "test");
    ASSERT_TRUE(MessageStands());
    Confirm();
    ASSERT_TRUE(LibraryStands());
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    EXPECT_FALSE(GameServices::Get<BooksService>()->SelectedBook());
}

TEST_F(TroubledServer, CoversThatNeverComeHoldNothingUp) {
    server.Silence("sample1/book_images");
    server.Silence("covers/last_ferry_menu_b.png");
    game->Start();
    // Not through the test's clock: it waits for every request.
    for (int frame = 0; frame < 150 && !WindowsManager::IsWindowOpen<BooksMenuWindow>(); ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        game->engine.loop.Step(1.0 / 30);
    }
    EXPECT_TRUE(WindowsManager::IsWindowOpen<BooksMenuWindow>());
}

}  // namespace
}  // namespace Quenvel
