#pragma once

#include <thread>

#include "library/menu/books_menu_window.h"
#include "tests/content/content_test.h"
#include "tests/support/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The game with the shipped content on a web server of this machine that can be changed, damaged or silent.
class ServedGame : public testing::Test {
  protected:
    explicit ServedGame(TestGame::Player player = TestGame::Player::Known) : game(1, player) {
        char* const program = SDL_GetBasePath();
        const std::filesystem::path content = std::filesystem::path(program) / "content_server";
        SDL_free(program);
        std::filesystem::create_directories(served);
        std::filesystem::copy(content, served, std::filesystem::copy_options::recursive);
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", server.Address()));
    }
    bool LibraryStands() {
        return game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }, 20);
    }
    // Not through the test's clock: it waits for every request.
    bool StepUntil(const std::function<bool()>& holds, double seconds = 20) {
        for (double done = 0; done < seconds; done += 1.0 / 30) {
            if (holds()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            game->engine.loop.Step(1.0 / 30);
        }
        return false;
    }
    void TapNow(const char* name) {
        ASSERT_TRUE(StepUntil([&] { return game.Find(name) && game.Find(name)->IsInteractive(); })) << name;
        game->engine.stage.LayOut();
        game->engine.stage.input.Tap(*game.Find(name));
    }

    TestGame game;
    const std::filesystem::path served = game.folder / "served";
    FolderServer server{served};
};

}  // namespace Quenvel
