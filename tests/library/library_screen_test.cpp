#include <gmock/gmock.h>

#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/menu/menu_rows.h"
#include "library/preview/book_preview_window.h"
#include "support/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;

const BooksService& Books() { return *GameServices::Get<BooksService>(); }

// How often each element stands in a row.
int Count(const Node& node, std::string_view name) {
    int count = 0;
    for (Node* const inner : node.Nodes())
        if (inner->IsActive()) count += (inner->name == name ? 1 : 0) + Count(*inner, name);
    return count;
}

TEST(Library, StandsWithItsBooksAndLeadsToThePreview) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(1);
    game.Picture("library");
    Scroll& page = *WindowsManager::GetOpenWindow<BooksMenuWindow>()->Root().FirstOf<Scroll>();
    page.SetOffset(page.Limit());
    game.RunFor(0.5);
    game.Picture("library_end");
    page.SetOffset(0);
    EXPECT_THAT(game.Texts(), Contains("Picked for you"));

    Node* const cover = game.Find("Recommended")->FindNode("book");
    game.Tap(*cover);
    game.Tap(*cover);
    game.RunFor(1);
    const auto windows = WindowsManager::GetOpenWindows();
    EXPECT_EQ(std::ranges::count_if(windows, [](auto* w) { return dynamic_cast<BookPreviewWindow*>(w) != nullptr; }),
              1);
    game.Picture("preview");
    EXPECT_THAT(game.Texts(), Contains("Begin chapter 1"));
    game.Press(Key::Escape);
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    MenuController::OpenBookPreview("harbour_lights", "test");
    game.RunFor(1);
    game.Picture("preview_coming_soon");
    EXPECT_TRUE(game.RunUntil([&] { return std::ranges::count(game.EventNames(), "book_shown") == 2; }));
}

TEST(Library, ARowShowsWhatItHas) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    struct Case {
        std::vector<std::string> ids;
        std::size_t minimum, maximum, seeMoreAbove;
        int books, blanks, seeMore;
    };
    game.RunFor(0.5);
    MenuCategory& row = *game.Find("Recommended")->Find<MenuCategory>();
    for (const Case& c : {Case{{"rainy_street", "last_ferry"}, 3, 10, 10, 2, 1, 0},
                          Case{{"rainy_street", "rainy_street", "last_ferry"}, 3, 10, 10, 2, 1, 0},
                          Case{{"rainy_street", "nobody_knows_it"}, 1, 10, 10, 1, 1, 0},
                          Case{{"rainy_street", "last_ferry", "glass_garden"}, 1, 2, 2, 2, 0, 1},
                          Case{{"rainy_street", "last_ferry", "glass_garden"}, 1, 2, 3, 2, 0, 0}})
        for (int time = 0; time < 2; ++time) {
            row.Setup({.name = "row",
                       .titleKey = "TXT_ROW_MY_BOOKS",
                       .bookIds = c.ids,
                       .minimum = c.minimum,
                       .maximum = c.maximum,
                       .seeMoreAbove = c.seeMoreAbove},
                      Books(), {});
            EXPECT_EQ(Count(row.Root(), "book"), c.books);
            EXPECT_EQ(Count(row.Root(), "blank"), c.blanks);
            EXPECT_EQ(Count(row.Root(), "seeMore"), c.seeMore);
        }
}

TEST(Library, RowsStandInTheConfiguredOrderWithThePassBookFirst) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    const auto names = [] {
        std::vector<std::string> all;
        for (const MenuCategoryInfo& row : GetMenuRows(Books())) all.push_back(row.name);
        return all;
    };
    EXPECT_THAT(names(), ElementsAre("Recommended", "NewReleases", "romance", "mystery", "drama", "comedy",
                                     "ComingSoon", "Genres"));

    BookPassSaves& passes = UserData::Get().bookPassData;
    passes.passes.push_back(
        [](const std::string& id) { return id == "glass_garden" ? GameTimeService::Now().PlusDays(1) : DateTime(); });
    passes.lastShownBook.Set("glass_garden");
    const std::vector<std::string> first = GetMenuRows(Books()).front().bookIds;
    EXPECT_THAT(first, ElementsAre("glass_garden", "two_letters", "night_train", "rainy_street", "old_theatre"));
}

const EveryWindow library{"BooksMenuWindow",
                          [] {
                              BooksMenuWindow& window = WindowsManager::OpenWindow<BooksMenuWindow>("test");
                              window.SetLastReadBook(Books().TryGetBook("night_train"));
                              window.BuildRows(Books());
                          },
                          false};
const EveryWindow preview{
    "BookPreviewWindow",
    [] { WindowsManager::OpenWindow<BookPreviewWindow>({.book = Books().TryGetBook("night_train")}, "test"); }};

}  // namespace
}  // namespace Quenvel
