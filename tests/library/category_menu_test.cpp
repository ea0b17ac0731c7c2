#include "core/events/events_manager.h"
#include "engine/storage/files.h"
#include "library/likes_service.h"
#include "library/menu/category_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/menu/tab_bar_controller.h"
#include "tests/library/menu_test.h"
#include "tests/ui/windows/every_window.h"
#include "ui/settings/settings_window.h"
#include "userdata/events.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

class CategoryMenuTest : public MenuTest {
  protected:
    static std::size_t CountShown() {
        std::size_t count = 0;
        WindowsManager::GetOpenWindow<CategoryMenuWindow>()->Root().ForEachInChildren<BookView>(
            [&count](BookView& tile) { count += tile.Root().IsActive() ? 1 : 0; });
        return count;
    }
    // Counts the books that the player may see, in total or of some genres.
    static std::size_t CountBooks(const std::vector<std::string>& genres = {}) {
        const BooksService& books = BooksService::Get();
        return static_cast<std::size_t>(std::ranges::count_if(books.Catalog().allBooks, [&](const GameBook* book) {
            const auto isWanted = [&genres](const std::string& genre) { return std::ranges::count(genres, genre) > 0; };
            return !books.IsBookHidden(*book) &&
                   (genres.empty() || (!book->record.isFantasy && std::ranges::any_of(book->record.genres, isWanted)));
        }));
    }
    void TapGenre(std::string_view name) {
        for (Node* const badge : game.Find("badge")->ParentNode()->Nodes()) {
            const Text* const label = badge->FirstOf<Text>();
            if (label && label->GetText() == name) return game.Tap(*badge);
        }
        ADD_FAILURE() << "there is no genre " << name;
    }
};

TEST_F(CategoryMenuTest, BooksCanBeFilteredByGenre) {
    Start();
    const std::size_t all = CountBooks();
    game.Tap("allBooksTab");
    EXPECT_EQ(CountShown(), all);
    game.Tap("filterButton");
    game.RunFor(0.5);
    TapGenre("Drama");
    EXPECT_EQ(CountShown(), CountBooks({"Drama"}));
    TapGenre("Comedy");
    EXPECT_EQ(CountShown(), CountBooks({"Drama", "Comedy"}));
    game.Press(Key::Escape);  // closes only the filter
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("filter"), nullptr);
    game.Tap("filterButton");
    game.RunFor(0.5);
    game.Tap("doneButton");
    game.RunFor(0.1);
    game.Tap("filterButton");  // while the filter is still closing
    game.RunFor(0.5);
    EXPECT_NE(game.Find("filter"), nullptr);
    game.Press(Key::Escape);
    game.RunFor(0.5);

    // The filter stays until another genre is requested. Case and spaces in its name don't matter.
    game.Tap("forYouTab");
    game.Tap("allBooksTab");
    EXPECT_EQ(CountShown(), CountBooks({"Drama", "Comedy"}));
    TabBarController::ShowBooks({"mys tery"});
    EXPECT_EQ(CountShown(), CountBooks({"Mystery"}));
    TabBarController::ShowBooks({"Quiet People"});  // a series
    EXPECT_EQ(CountShown(), 2);
    game.Picture("series");
    game.Tap("filterButton");
    game.RunFor(0.5);
    TapGenre("Mystery");
    EXPECT_EQ(CountShown(), CountBooks({"Mystery"})) << "in all books";
    TabBarController::ShowBooks({"NewReleases"});
    EXPECT_EQ(CountShown(), all);
    game.Press(Key::Escape);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<BooksMenuWindow>());
}

TEST_F(CategoryMenuTest, FavouritesFollowTheLikesAndAreStored) {
    Start();
    const auto liked = [] { return LikesService::Get().GetLikedBooks(); };
    MenuController::OpenBookPreview("last_ferry", "test");
    game.RunFor(0.5);
    game.Tap("likeButton");
    game.Press(Key::Escape);
    game.RunFor(0.5);
    TabBarController::ShowBooks({CategoryMenuRequest::favourites});
    EXPECT_EQ(CountShown(), 1);
    LikesService::Get().ToggleLike("last_ferry", "test");
    EXPECT_EQ(CountShown(), 0);
    game.Tap("allBooksTab");
    LikesService::Get().ToggleLike("old_theatre", "test");
    TabBarController::ShowBooks({});
    EXPECT_EQ(CountShown(), CountBooks());
    EXPECT_TRUE(game.RunUntil([&] { return std::ranges::count(game.EventNames(), "book_like") == 3; }, 10));
    EXPECT_EQ(std::ranges::count(game.EventNames(), "like_cleared"), 0);  // sent only by the preview

    game.Restart();
    game.Start();
    EXPECT_THAT(liked(), ElementsAre("old_theatre"));
}

TEST_F(CategoryMenuTest, SettingsLeadToTheFavouritesAndTheLibraryToAllBooksOfARow) {
    Start();
    game.Tap("seeMore");
    game.RunFor(0.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CategoryMenuWindow>());
    EXPECT_GT(CountShown(), 0U);
    EXPECT_TRUE(dynamic_cast<Toggle&>(*game.Find("allBooksTab")).IsOn());
    LikesService::Get().ToggleLike("last_ferry", "test");
    WindowsManager::OpenWindow<SettingsWindow>("menu");
    game.RunFor(0.5);
    game.Tap(*game.Find("favourites")->FindNode("book"));
    game.RunFor(0.5);
    EXPECT_TRUE(WindowsManager::GetTopWindow()->analyticName.ends_with("last_ferry"));
}

TEST_F(CategoryMenuTest, HeartsShowLikesFromAnotherDevice) {
    Start();
    MenuController::OpenBookPreview("last_ferry", "test");
    game.RunFor(0.5);
    const Node& heart = *game.Find("likeButton")->FindNode("liked");
    ASSERT_FALSE(heart.IsActive());
    UserData::Get().commonData.likeSaves.Set({{.id = "last_ferry", .amount = 1, .liked = true}});
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_TRUE(heart.IsActive());
}

TEST(LikesService, NumbersStartAndGrowWithinTheirRanges) {
    TestGame game;
    const std::filesystem::path config = game->folders.config / "likes.json";
    WriteFile(config,
              R"({"likes": [{"id": "last_ferry", "startMin": 10, "startMax": 20, "minAtTime": 3, "maxAtTime": 4}],
                          "defaultLikesData": {"startMin": 5, "startMax": 5, "minAtTime": 1, "maxAtTime": 1},
                          "defaultLikesDataForFr": {"startMin": 7, "startMax": 7, "minAtTime": 1, "maxAtTime": 1}})");
    game.Start();
    LikesService& likes = LikesService::Get();
    const std::int64_t first = likes.CountLikes("last_ferry");
    EXPECT_TRUE(first >= 10 && first <= 24) << first;
    EXPECT_EQ(likes.CountLikes("night_train"), 5);
    EXPECT_EQ(likes.CountLikes("fantasy_winter_court"), 7);
    likes.ToggleLike("night_train", "test");
    likes.Grow();
    EXPECT_EQ(likes.CountLikes("night_train"), 7);
    likes.ToggleLike("night_train", "test");
    EXPECT_EQ(likes.CountLikes("night_train"), 6);
}

const EveryWindow window{"CategoryMenuWindow",
                         [] { WindowsManager::OpenWindow<CategoryMenuWindow>(CategoryMenuRequest(), "test"); }};

}  // namespace
}  // namespace Quenvel
