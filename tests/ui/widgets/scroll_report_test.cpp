#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "economy/shop/shop_defaults.h"
#include "engine/view/scroll.h"
#include "library/menu/books_menu_window.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

Scroll* FindScroll(Node& in) {
    for (Node* const node : in.Nodes()) {
        if (Scroll* const scroll = dynamic_cast<Scroll*>(node)) return scroll;
        if (Scroll* const scroll = FindScroll(*node)) return scroll;
    }
    return nullptr;
}

std::vector<std::string> ReportedScrolling(TestGame& game) {
    game.RunFor(10);
    std::vector<std::string> reports;
    for (const boost::json::object& event : game.Events())
        if (event.at("event") == "user_scrolled") {
            const boost::json::object& parameters = event.at("parameters").as_object();
            reports.push_back(fmt::format("{} {} {}", parameters.at("place").as_string().c_str(),
                                          parameters.at("state").as_string().c_str(),
                                          parameters.at("value").as_string().c_str()));
        }
    return reports;
}

TEST(ScrollReport, ReportsTheDeepestPositionOfTheLibrary) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(0.5);
    BooksMenuWindow& library = *WindowsManager::GetOpenWindow<BooksMenuWindow>();
    Scroll* const list = FindScroll(library.Root());
    ASSERT_TRUE(list);
    const auto leave = [&game] {
        game->engine.loop.SetFocused(false);
        game->engine.loop.SetFocused(true);
    };
    list->SetOffset(list->Limit() / 2);
    list->SetOffset(0);
    leave();
    list->SetOffset(list->Limit());
    library.Close();
    leave();                                                // nothing more is reported after the window has closed
    WindowsManager::OpenWindow<BooksMenuWindow>().Close();  // still at the end of the list
    WindowsManager::CloseAllWindows();                      // destroys the cached window
    EXPECT_THAT(ReportedScrolling(game), testing::ElementsAre("Books pause 50", "Books close 100", "Books close 100"));
}

TEST(ScrollReport, ReportsTheDeepestPositionOfTheShop) {
    TestGame game;
    game.Start();
    game.RunFor(0.5);
    ShopDefaults::OpenShop("menu");
    game.RunFor(1);
    Scroll& list = dynamic_cast<Scroll&>(*game.Find("scrollRect"));
    list.SetOffset(list.Limit());
    game.Press(Key::Escape);
    EXPECT_THAT(ReportedScrolling(game), testing::Contains("Shop close 100"));
}

}  // namespace
}  // namespace Quenvel
