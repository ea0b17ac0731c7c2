#pragma once

#include <gmock/gmock.h>

#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The game with the main menu open.
class MenuTest : public testing::Test {
  protected:
    TestGame game;

    void Start() {
        game.Start();
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
        game.RunFor(0.5);
    }
    static const BooksService& Books() { return BooksService::Get(); }
    static GameBook& Book(const char* id) { return *Books().TryGetBook(id); }
};

}  // namespace Quenvel
