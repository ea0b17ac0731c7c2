#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "library/menu/menu_rows.h"
#include "library/menu/recommendation_after_book_window.h"
#include "library/releases/content_release.h"
#include "tests/library/menu_test.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

using BooksMenuTest = MenuTest;

TEST_F(BooksMenuTest, LibraryShowsThatABookWasRestarted) {
    Start();
    Book("rainy_street").Saves().currentChapterProgress.Set(2);
    WindowsManager::GetOpenWindow<BooksMenuWindow>()->SetLastReadBook(&Book("rainy_street"));
    const auto chapter = [this] { return dynamic_cast<Text&>(*game.Find("chapter")).GetText(); };
    ASSERT_EQ(chapter(), "Chapter 3 of 3");
    game.Tap("art");
    game.RunFor(0.5);
    game.Tap("startOver");
    game.Tap("restartBook");
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_EQ(chapter(), "Chapter 1 of 3");
}

TEST_F(BooksMenuTest, FinishedBookOffersThePreviewInsteadOfReading) {
    Start();
    Book("old_theatre").CompleteChapter();
    // The menu chooses a finished book only if there are no unfinished ones.
    WindowsManager::GetOpenWindow<BooksMenuWindow>()->SetLastReadBook(&Book("old_theatre"));
    EXPECT_EQ(game.Find("readButton")->FirstOf<Text>()->GetText(), "Look inside");
}

TEST_F(BooksMenuTest, BookReadOnAnotherDeviceCanBeContinued) {
    Start();
    UserData::Get().progressionData.lastBookID.Set("last_ferry");
    Book("last_ferry").Saves().SetCurrentProgress("showDialog3", false);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    game.RunFor(0.5);
    const Text* const title = game.Find("goOn")->FirstOf<Text>();
    EXPECT_EQ(title->GetText(), Book("last_ferry").record.name);
    Book("last_ferry").Saves().currentChapterProgress.Edit() = Book("last_ferry").ChapterCount();
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_EQ(game.Find("readButton")->FirstOf<Text>()->GetText(), "Look inside") << "it was finished there";
}

TEST_F(BooksMenuTest, RemovedBooksAreInNoRow) {
    game.SetRemoteValue("EnableRemoveContent", "1");
    game.SetRemoteValue("RemoveContentData", boost::json::array{"two_letters", "night_train"});
    Start();
    UserData::Get().onboardingData.selectedBookId.Set("rainy_street");         // then "night_train" is recommended
    UserData::Get().bookPassV7SaveData.lastBookPassBookId.Set("two_letters");  // the player still has a pass for it
    UserData::Get().bookPassV7SaveData.bookPassExpirationDate.Set(GameTimeService::Now().PlusDays(1));
    UserData::Get().onboardingData.passed.Set(true);
    const auto check = [] {
        for (const MenuCategoryInfo& row : GetMenuRows(Books())) {
            EXPECT_THAT(row.bookIds, Not(Contains("two_letters"))) << row.name;
            EXPECT_THAT(row.bookIds, Not(Contains("night_train"))) << row.name;
        }
        EXPECT_TRUE(ContentReleases::OfTheWeek().empty()) << "removed books aren't in the calendar either";
    };
    ScenesService::Get().LoadMenuScene();
    game.RunFor(0.5);
    check();
    game.Restart();
    Start();
    ASSERT_FALSE(Books().TryGetBook("night_train")) << "the catalog is loaded without them";
    check();
}

TEST_F(BooksMenuTest, RemovedBooksAreNotRecommendedAfterAnotherBook) {
    game.SetRemoteValue("EnableRemoveContent", "1");
    game.SetRemoteValue("RemoveContentData", boost::json::array{"rainy_street"});
    Start();
    UserData::Get().progressionData.lastBookID.Set("old_theatre");
    LocalSettings::ThisRun().canShowRecommendationsWindow = true;
    ScenesService::Get().LoadMenuScene();
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<RecommendationAfterBookWindow>());
}

TEST_F(BooksMenuTest, GenreRowShowsOnlyTheConfiguredBooks) {
    game.SetRemoteValue("MenuGenresData", boost::json::parse(R"({"drama": {"NameLocalizationKey": "TXT_GENRE_DRAMA",
        "BookIds": ["two_letters", "nobody_knows_it", "last_ferry"]}})"));
    Start();
    const std::vector<MenuCategoryInfo> rows = GetMenuRows(Books());
    const auto row = std::ranges::find(rows, "drama", &MenuCategoryInfo::name);
    ASSERT_NE(row, rows.end());
    EXPECT_THAT(row->bookIds, ElementsAre("two_letters", "last_ferry"));
}

// There is no button to see more of them.
TEST_F(BooksMenuTest, GenreRowShowsAllOfItsBooks) {
    Start();
    UserData::Get().premiumData.isMarketing.Set(true);
    boost::json::array all;
    for (const GameBook* const book : Books().Catalog().allBooks) all.emplace_back(book->Id());
    ASSERT_GT(all.size(), 10);
    RemoteConfigProvider::Get().Override(
        keys::MenuGenresData, boost::json::serialize(boost::json::object{
                                  {"drama", {{"NameLocalizationKey", "TXT_GENRE_DRAMA"}, {"BookIds", all}}}}));
    WindowsManager::GetOpenWindow<BooksMenuWindow>()->BuildRows(Books());
    game.RunFor(0.5);
    const std::vector<Node*>& cards = game.Find("drama")->FindNode("book")->ParentNode()->Nodes();
    const auto isBook = [](const Node* card) { return card->name == "book" && card->IsActive(); };
    EXPECT_EQ(std::ranges::count_if(cards, isBook), all.size());
}

TEST_F(BooksMenuTest, GenreWithoutBooksIsNotShown) {
    game.SetRemoteValue("MainMenuFooterGenresData",
                        boost::json::parse(R"({"Western": {"Title": "Westerns"}, "dra ma": {"Title": "Drama"}})"));
    Start();
    const std::vector<MenuCategoryInfo> rows = GetMenuRows(Books());
    const auto row = std::ranges::find(rows, "Genres", &MenuCategoryInfo::name);
    ASSERT_NE(row, rows.end());
    ASSERT_EQ(row->genres.size(), 1);
    EXPECT_EQ(row->genres.front().text, "Drama");
}

TEST_F(BooksMenuTest, LibraryWithoutBooksHasNoReadButton) {
    game.SetRemoteValue("EnableRemoveContent", "1");
    boost::json::array all;
    for (const auto& folder : std::filesystem::directory_iterator(GameProcess::ResourceFolder() / "content/books"))
        if (const std::string name = folder.path().filename().string(); name.ends_with("_preview"))
            all.emplace_back(name.substr(0, name.size() - std::string_view("_preview").size()));
    game.SetRemoteValue("RemoveContentData", all);
    Start();
    ASSERT_TRUE(Books().Catalog().visibleBooks.empty());
    EXPECT_FALSE(game.Find("readButton"));
}

}  // namespace
}  // namespace Quenvel
