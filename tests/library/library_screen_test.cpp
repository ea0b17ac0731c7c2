#include <gmock/gmock.h>

#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "library/early_access_book_check.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/menu/menu_rows.h"
#include "library/menu/rate_early_access_book_window.h"
#include "library/preview/book_preview_window.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;

const BooksService& Books() { return BooksService::Get(); }

// Counts the active elements with this name.
int Count(const Node& node, std::string_view name) {
    int count = 0;
    for (Node* const inner : node.Nodes())
        if (inner->IsActive()) count += (inner->name == name ? 1 : 0) + Count(*inner, name);
    return count;
}

TEST(Library, ShowsBooksAndOpensTheirPreviewOnce) {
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

TEST(Library, BubbleIsShownOnlyIfItsFeatureIsOn) {
    TestGame game;
    game.Start();
    int requests = 0;
    GameManager::Get().ChatsExploreRequested.DisconnectAll();
    GameManager::Get().ChatsExploreRequested.Connect([&requests] { ++requests; });
    for (const bool isOn : {false, true}) {
        RemoteConfigProvider::Get().Override(keys::EnableChats, isOn ? "1" : "0");
        MenuController::OpenBookPreview("night_train", "test");
        game.Press(Key::Escape);
        game.RunFor(1);
        EXPECT_EQ(game.Find("chats") != nullptr, isOn);
    }
    game.Picture("library_bubbles");
    game.Tap("chats");
    EXPECT_EQ(requests, 1);
}

TEST(Library, RowAddsBlankCardsAndAButtonForMoreBooks) {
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
                          Case{{"rainy_street", "rainy_street", "last_ferry"}, 3, 10, 10, 2, 0, 0},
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

TEST(Library, RowsFollowTheConfiguredOrderWithThePassBookFirst) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    const auto names = [] {
        std::vector<std::string> all;
        for (const MenuCategoryInfo& row : GetMenuRows(Books())) all.push_back(row.name);
        return all;
    };
    EXPECT_THAT(names(), ElementsAre("Recommended", "Featured", "NewReleases", "ContentRelease", "romance", "mystery",
                                     "BestReads", "drama", "comedy", "Genres"));
    RemoteConfigProvider::Get().Override(
        keys::MainMenuFooterGenresData,
        R"({"Romance": {"Title": "Love stories"}, "Drama": {"Title": "TXT_GENRE_COMEDY"}, "Mystery": {}})");
    std::vector<std::string> genres;
    const MenuCategoryInfo last = GetMenuRows(Books()).back();
    for (const MenuGenre& genre : last.genres) genres.push_back(genre.text);
    EXPECT_THAT(genres, ElementsAre("Love stories", "Comedy", "Mystery"));
    EXPECT_EQ(last.genres.front().picture, "interface/star_full");
    RemoteConfigProvider::Get().Override(keys::MainMenuFooterGenresData, "{}");
    EXPECT_EQ(GetMenuRows(Books()).back().genres.size(), 4u) << "without a configuration, all genres are shown";

    const auto shows = [](const std::string& id) {
        return std::ranges::any_of(GetMenuRows(Books()), [&id](const MenuCategoryInfo& row) {
            return std::ranges::find(row.bookIds, id) != row.bookIds.end();
        });
    };
    EXPECT_FALSE(shows("red_umbrella")) << "only marketing may see it";
    UserData::Get().premiumData.isMarketing.Set(true);
    EXPECT_TRUE(shows("red_umbrella"));
    UserData::Get().premiumData.isMarketing.Set(false);

    BookPassSaves& passes = UserData::Get().bookPassData;
    passes.passes.push_back(
        [](const std::string& id) { return id == "glass_garden" ? GameTimeService::Now().PlusDays(1) : DateTime(); });
    passes.lastShownBook.Set("glass_garden");
    EXPECT_THAT(GetMenuRows(Books()).front().bookIds,
                ElementsAre("glass_garden", "rainy_street", "two_letters", "night_train", "old_theatre"));

    RemoteConfigProvider::Get().Override(keys::EnableBookPassV8, "1");
    for (const char* const id : {"night_train", "last_ferry"})
        UserData::Get().bookPassV8SaveData.ActivateBookPassForBookId(id, GameTimeService::Now().PlusDays(1));
    const std::vector<MenuCategoryInfo> rows = GetMenuRows(Books());
    EXPECT_THAT(rows.front().bookIds,
                ElementsAre("glass_garden", "last_ferry", "night_train", "rainy_street", "two_letters", "old_theatre"));
    EXPECT_THAT(std::ranges::find(rows, "mystery", &MenuCategoryInfo::name)->bookIds,
                ElementsAre("glass_garden", "last_ferry", "night_train", "rainy_street", "old_theatre"));
}

TEST(Library, ShowsTwoColumnsOfFiveBooksOrNone) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    const auto isThere = [](const std::string& second) {
        RemoteConfigProvider::Get().Override(
            keys::MenuBestReadsData,
            R"({"CategoryHeaderKey": "TXT_SETTINGS", "Column1HeaderKey": "TXT_MUSIC", "Column2HeaderKey": "TXT_SOUNDS",
                "Column1Books": ["rainy_street", "", "night_train", "nobody", "old_theatre", "paper_hearts", "glass_garden"],
                "Column2Books": [)" +
                second + "]}");
        const std::vector<MenuCategoryInfo> rows = GetMenuRows(Books());
        return std::ranges::find(rows, "BestReads", &MenuCategoryInfo::name) != rows.end();
    };
    const std::string four = R"("two_letters", "last_ferry", "second_violin", "salt_and_smoke")";
    EXPECT_FALSE(isThere(four));
    EXPECT_TRUE(isThere(four + R"(, "rainy_street")"));
    EXPECT_FALSE(isThere(four + R"(, "rainy_street", "night_train")"));
}

TEST(Library, DraggedPreviewClosesOrMovesBack) {
    TestGame game;
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    const auto drag = [&game](Vec from, float distance) {
        MenuController::OpenBookPreview("night_train", "test");
        game.RunFor(0.5);
        Input& input = game->engine.stage.input;
        input.PointerDown(from);
        for (int step = 1; step <= 10; ++step) {
            input.PointerMove({from.x, from.y + distance * static_cast<float>(step) / 10});
            game.RunFor(0.03);
        }
        game.Picture("preview_pulled");
        input.PointerUp({from.x, from.y + distance});
        game.RunFor(1);
        return !WindowsManager::IsWindowOpen<BookPreviewWindow>();
    };
    EXPECT_FALSE(drag({500, 600}, 400));
    EXPECT_EQ(game.Find("rect")->GetPose().offset.y, 0);
    Input& input = game->engine.stage.input;
    input.PointerDown({500, 600});
    for (const float y : {700.f, 800.f, 500.f}) {
        input.PointerMove({500, y});
        game.RunFor(0.1);
    }
    input.PointerUp({500, 500});
    EXPECT_EQ(game.Find("rect")->GetLook().radius, 0) << "the corners are round only while the page is pulled";
    EXPECT_FALSE(drag({500, 1000}, -700));
    EXPECT_TRUE(drag({500, 600}, 900));
    game.Press(Key::Escape);
    const Node& button = *game.Find("readButton");
    EXPECT_TRUE(button.IsInteractive());
    EXPECT_TRUE(drag({500, 1700}, 700)) << "the drag may start on a button";
}

TEST(EarlyAccess, PlayerRatesTheBookOnceAndCanReadOn) {
    TestGame game;
    game.SetRemoteValue(
        "EarlyAccessBooksData",
        R"({"rainy_street": {"ChaptersToShow": 1, "RecommendedBooks": ["night_train", "two_letters"]}})");
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    game.RunFor(0.1);  // until the menu has shown its own pop-ups
    GameBook& book = *Books().TryGetBook("rainy_street");
    RateEarlyAccessBookWindowChecker checker;
    UserData::Get().progressionData.lastBookID.Set(book.Id());
    UserData::Get().onboardingData.selectedBookId.Set(book.Id());
    EXPECT_FALSE(checker.Check());
    book.Saves().currentChapterProgress.Set(1);
    EXPECT_TRUE(EarlyAccessBookCheck::IsLimitReached(book));
    ASSERT_TRUE(checker.Check());
    bool isClosed = false;
    checker.Show([&isClosed] { isClosed = true; });
    game.RunFor(1);
    game.Tap("4");
    game.RunFor(1);
    game.Picture("early_access_rated");
    game.Tap("submitButton");
    game.RunFor(1);
    game.Picture("early_access_books");
    EXPECT_THAT(game.Texts(), testing::Contains("While you wait"));
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_TRUE(isClosed);
    EXPECT_FALSE(checker.Check());
    EXPECT_FALSE(EarlyAccessBookCheck::IsLimitReached(book));
}

const EveryWindow library{"BooksMenuWindow",
                          [] {
                              BooksMenuWindow& window = WindowsManager::OpenWindow<BooksMenuWindow>("test");
                              window.SetLastReadBook(Books().TryGetBook("night_train"));
                              window.BuildRows(Books());
                          },
                          false};
const EveryWindow rating{"RateEarlyAccessBookWindow", [] {
                             WindowsManager::OpenWindow<RateEarlyAccessBookWindow>(
                                 {Books().TryGetBook("night_train"), Books().TryGetBook("two_letters")});
                         }};
const EveryWindow preview{
    "BookPreviewWindow",
    [] { WindowsManager::OpenWindow<BookPreviewWindow>({.book = Books().TryGetBook("night_train")}, "test"); }};

}  // namespace
}  // namespace Quenvel
