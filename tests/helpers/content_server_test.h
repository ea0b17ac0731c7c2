#pragma once

#include <thread>

#include "library/menu/books_menu_window.h"
#include "tests/content/content_test.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The game with the shipped content on a local web server. Tests can change or damage the content, or make the server
// stop responding.
class ContentServerTest : public testing::Test {
  protected:
    explicit ContentServerTest(TestGame::Player player = TestGame::Player::Known) : game(1, player) {
        char* const program = SDL_GetBasePath();
        const std::filesystem::path content = std::filesystem::path(program) / "content_server";
        SDL_free(program);
        std::filesystem::create_directories(served);
        std::filesystem::copy(content, served, std::filesystem::copy_options::recursive);
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", server.Address()));
    }
    bool WaitForLibrary() {
        return game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }, 20);
    }
    // Steps the frame loop itself, because `TestGame::RunFor` would wait for every request.
    bool StepUntil(const std::function<bool()>& condition, double seconds = 20) {
        for (double elapsed = 0; elapsed < seconds; elapsed += 1.0 / 30) {
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            game->engine.loop.Step(1.0 / 30);
        }
        return false;
    }
    // Taps a node as soon as it is interactive. Steps the frame loop in the same way.
    void TapWhileLoading(const char* name) {
        ASSERT_TRUE(StepUntil([&] { return game.Find(name) && game.Find(name)->IsInteractive(); })) << name;
        game->engine.stage.LayOut();
        game->engine.stage.input.Tap(*game.Find(name));
    }

    TestGame game;
    const std::filesystem::path served = game.folder / "served";
    FolderServer server{served};
};

}  // namespace Quenvel
