#include <gmock/gmock.h>

#include "core/events/events_manager.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/category_menu_window.h"
#include "library/menu/content_release_tutorial_window.h"
#include "library/menu/content_release_window.h"
#include "library/menu/menu_controller.h"
#include "library/preview/book_preview_window.h"
#include "library/releases/content_release.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

const EveryWindow calendar = EveryWindow::Of<ContentReleaseWindow>();
// It needs the library below it, and doesn't react before it is visible.
const EveryWindow tutorial{"ContentReleaseTutorialWindow",
                           [] {
                               WindowsManager::OpenWindow<BooksMenuWindow>().BuildRows(BooksService::Get());
                               WindowsManager::OpenWindow<ContentReleaseTutorialWindow>();
                           },
                           false};

const DateTime monday(2026, 3, 2, 10, 0, 0);  // a player's first day

TEST(ReleaseCalendar, WeekShowsReleasedOrUpcomingChapters) {
    struct Case {
        int frequency, eachWeek, out, all;
        DateTime now;
        WeeklyChapters chapters;
    };
    const DateTime wednesday = monday.PlusDays(9);
    for (const Case& c : {
             Case{5, 2, 5, 9, wednesday, {false, 6, 7}},                                             // due on Friday
             Case{5, 2, 5, 6, wednesday, {false, 6, 6}},                                             // the last one
             Case{5, 1, 5, 9, wednesday, {false, 6, 6}}, Case{1, 2, 5, 9, wednesday, {true, 4, 5}},  // out on Monday
             Case{3, 1, 5, 9, wednesday, {true, 5, 5}},
             Case{3, 2, 5, 9, wednesday.PlusSeconds(-60), {false, 6, 7}},  // due later today
             Case{1, 2, 1, 9, wednesday, {true, 1, 1}},                    // fewer are out than are due each week
         })
        EXPECT_EQ(ChaptersOfTheWeek({"book", 1, c.eachWeek, c.frequency}, monday, c.now, c.out, c.all), c.chapters)
            << c.frequency << " " << c.eachWeek << " " << c.now.ToText();
}

TEST(ReleaseCalendar, ChaptersAreReleasedOnTheirWeekday) {
    struct Case {
        int frequency;
        DateTime now;
        std::optional<int> chapters;
    };
    for (const Case& c : {Case{4, DateTime(2026, 3, 5, 9, 0, 0), 3}, Case{4, DateTime(2026, 3, 5, 11, 0, 0), 5},
                          Case{4, DateTime(2026, 3, 12, 10, 0, 0), 7}, Case{1, DateTime(2026, 3, 9, 9, 0, 0), 3},
                          Case{1, DateTime(2026, 3, 9, 10, 0, 0), 5}, Case{8, DateTime(2026, 3, 9, 10, 0, 0), 5},
                          Case{0, DateTime(2026, 3, 8, 10, 0, 0), 5}, Case{4, monday, 3},
                          Case{4, DateTime(2026, 3, 2, 9, 0, 0), std::nullopt}})
        EXPECT_EQ(CountReleasedChapters({"book", 3, 2, c.frequency}, monday, c.now), c.chapters)
            << c.frequency << " " << c.now.ToText();
}

TEST(ReleaseCalendar, NextUnseenReleaseDayIsMarked) {
    struct Case {
        int from;  // days after a Monday
        std::optional<int> dismissed;
        std::vector<int> releases;  // weekdays
        std::optional<int> marked;
    };
    for (const Case& c : {Case{3, {}, {}, {}},           // there are no releases
                          Case{1, {}, {3}, 3},           // no day has been seen
                          Case{1, 0, {3}, 3},            // an earlier day has been seen
                          Case{1, 3, {4}, {}},           // stops at the day that was seen
                          Case{6, 3, {0}, {}},           // doesn't look into the next week
                          Case{7, 3, {4}, 11},           // unless it starts there
                          Case{7, 3, {5}, {}},           // five days at most
                          Case{1, 1 - 365, {1}, {}}}) {  // the same day of another year
        const auto day = [](int days) { return monday.PlusDays(days); };
        const auto marked = FindMarkedDay(day(c.from), c.dismissed ? std::optional(day(*c.dismissed)) : std::nullopt,
                                          [&](int weekDay) { return std::ranges::count(c.releases, weekDay) > 0; });
        EXPECT_EQ(marked, c.marked ? std::optional(day(*c.marked)) : std::nullopt) << c.from;
    }
}

class ReleasesTest : public testing::Test {
  protected:
    TestGame game;
    static GameBook& Book(const char* id) { return *BooksService::Get().TryGetBook(id); }

    void Start(DateTime now) {
        game->engine.loop.SetNow(now);
        game.Start();
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
        game.RunFor(0.5);
    }
};

TEST_F(ReleasesTest, CatalogContainsOnlyReleasedChapters) {
    Start(monday);
    EXPECT_EQ(Book("two_letters").ChapterCount(), 1);
    EXPECT_EQ(Book("two_letters").MaxAmountOfChapters(), 3);
    EXPECT_FALSE(Book("two_letters").record.isFinished);
    EXPECT_EQ(Book("rainy_street").ChapterCount(), 3) << "it has no release schedule";
    game.Restart();
    Start(monday.PlusDays(30));
    EXPECT_EQ(Book("two_letters").ChapterCount(), 3);
    EXPECT_TRUE(Book("two_letters").record.isFinished);
}

TEST_F(ReleasesTest, StartedChaptersStayAfterTheClockWasSetBack) {
    Start(monday);
    EXPECT_EQ(Book("two_letters").ChapterCount(), 1);
    game.Restart();
    Start(monday.PlusDays(10));
    ASSERT_EQ(Book("two_letters").ChapterCount(), 3);
    Book("two_letters").Saves().currentChapterProgress.Set(1);
    Book("two_letters").Saves().SetCurrentProgress("showDialog3", false);
    game.Restart();
    Start(monday.PlusDays(-100));
    EXPECT_EQ(Book("two_letters").ChapterCount(), 2);
    EXPECT_EQ(Book("two_letters").ChapterProgress(), 1);
    EXPECT_EQ(Book("two_letters").MaxAmountOfChapters(), 3);
    EXPECT_EQ(Book("night_train").ChapterCount(), 1) << "books don't disappear if the first day is in the future";
}

TEST_F(ReleasesTest, TutorialIsShownOnceAndOpensTheCalendar) {
    Start(monday);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ContentReleaseTutorialWindow>()) << "it has been shown";
    UserData::Get().contentReleaseUserData.newReleasesTutorialShown.Set(false);
    game.Restart();
    Start(monday);
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ContentReleaseTutorialWindow>(); }, 3));
    game.Press(Key::Escape);  // the tutorial isn't visible yet
    EXPECT_FALSE(UserData::Get().contentReleaseUserData.newReleasesTutorialShown);
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("goToNewReleasesButton") != nullptr; }, 5));
    game.RunFor(1);
    game.Picture("releases_tutorial");
    EXPECT_TRUE(UserData::Get().contentReleaseUserData.newReleasesTutorialShown);
    game.Tap("goToNewReleasesButton");
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<ContentReleaseWindow>());
}

TEST_F(ReleasesTest, TutorialDoesNotCoverABookFromALink) {
    Start(monday);
    UserData::Get().contentReleaseUserData.newReleasesTutorialShown.Set(false);
    game.Restart();
    LocalSettings::ThisRun().startingBookId = "night_train";
    Start(monday);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ContentReleaseTutorialWindow>());
}

TEST_F(ReleasesTest, TutorialPointsAtTheRowEvenIfItIsTheLastOne) {
    game.SetRemoteValue(
        "MainMenuSortingCategoryData",
        boost::json::array{"Featured", "NewReleases", "BestReads", "romance", "mystery", "drama", "comedy", "Genres"});
    Start(monday);
    UserData::Get().contentReleaseUserData.newReleasesTutorialShown.Set(false);
    game.Restart();
    Start(monday);
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("goToNewReleasesButton") != nullptr; }, 5));
    const Rect row = game.Find("ContentRelease")->OnStage();
    EXPECT_NEAR(row.y + row.h, game.Find("sectionOffset")->OnStage().y, 1);
}

TEST_F(ReleasesTest, CalendarShowsTheBooksOfEachDay) {
    Start(monday);
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    game.Picture("releases_none");
    EXPECT_THAT(game.Texts(), testing::Contains("No more chapters come out on this day."));
    game.Tap("tuesday");
    game.RunFor(0.1);
    EXPECT_NE(game.Find("pulseAnimation"), nullptr) << "the next book comes out on Wednesday";
    game.Tap("wednesday");
    game.RunFor(0.5);
    game.Picture("releases_coming");
    EXPECT_EQ(game.Find("pulseAnimation"), nullptr);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"Kindly Stop at Ten", "Ch.: 2", "COMING"}));
    game.Tap("readButton");
    game.RunFor(0.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<ContentReleaseWindow>());
    game.Tap("booksButton");
    game.RunFor(0.5);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<CategoryMenuWindow>());
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    game.Tap("allBooksTab");  // the tab of the page behind the calendar
    game.RunFor(0.5);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ContentReleaseWindow>());
}

TEST_F(ReleasesTest, BookWithoutACoverDoesNotShowTheOneOfAnotherDay) {
    Start(monday);
    Book("night_train").cover.Set(nullptr);
    game.Tap("newReleasesButton");
    for (const auto& [day, hasCover] : {std::pair{"wednesday", true}, {"friday", false}}) {
        game.Tap(day);
        game.RunFor(0.5);
        EXPECT_EQ(static_cast<Pic*>(game.Find("bookCover"))->Shown() != nullptr, hasCover) << day;
    }
}

TEST_F(ReleasesTest, LibraryMarksTheNextReleaseOnANewDay) {
    Start(monday);
    EXPECT_NE(game.Find("newReleasesPulseAnimation"), nullptr);
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    game.Tap("wednesday");
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("newReleasesPulseAnimation"), nullptr) << "the player has seen the next release day";
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(monday.PlusDays(2));
    game->engine.loop.SetFocused(true);
    game.RunFor(0.5);
    EXPECT_NE(game.Find("newReleasesPulseAnimation"), nullptr) << "the next book comes out on Friday";
}

TEST_F(ReleasesTest, CalendarIsHiddenWhenAllChaptersAreOut) {
    Start(monday.PlusDays(-30));
    EXPECT_TRUE(game.Find("newReleasesButton"));
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(monday);
    game->engine.loop.SetFocused(true);
    game.RunFor(0.5);
    EXPECT_FALSE(game.Find("newReleasesButton")) << "the library stayed open";
    game.Restart();
    Start(monday);
    EXPECT_FALSE(game.Find("newReleasesButton"));
}

TEST_F(ReleasesTest, ChaptersAreReleasedWhileTheGameIsPaused) {
    Start(monday);
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    game.Tap("wednesday");
    EXPECT_FALSE(game.Find("pulseAnimation"));
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(monday.PlusDays(2).PlusSeconds(3600));
    game->engine.loop.SetFocused(true);
    game.RunFor(1.5);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"OUT NOW", "Ch.: 2"}));
    ASSERT_TRUE(game.Find("pulseAnimation"));
    EXPECT_EQ(game.Find("pulseAnimation")->ParentNode()->name, "friday") << "the next release day";
    EXPECT_EQ(Book("two_letters").ChapterCount(), 2);
    EXPECT_EQ(Book("two_letters").MaxAmountOfChapters(), 3);
    game->engine.loop.SetNow(monday.PlusDays(7));
    game.RunFor(1.5);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"COMING", "Ch.: 3"}));
}

TEST_F(ReleasesTest, CalendarShowsAChapterThatCameOutWhileTheLibraryWasOpen) {
    Start(monday);
    game->engine.loop.SetNow(monday.PlusDays(2).PlusSeconds(3600));
    game.RunFor(0.5);
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"OUT NOW", "Ch.: 2"}));
}

TEST_F(ReleasesTest, ChaptersAreReleasedOnANewDayWhileTheLibraryIsOpen) {
    Start(monday);
    game->engine.loop.SetNow(monday.PlusDays(3));
    game.RunFor(1.5);
    EXPECT_EQ(Book("two_letters").ChapterCount(), 2);
}

// Otherwise "Read again" would reset the story without a question, because the book is complete now.
TEST_F(ReleasesTest, OpenPreviewOffersTheLastChapterWhenItIsReleased) {
    Start(monday.PlusDays(3));
    GameBook& book = Book("two_letters");
    book.Saves().currentChapterProgress.Set(book.ChapterCount());
    MenuController::OpenBookPreview(book.Id(), "test");
    game.RunFor(0.5);
    ASSERT_TRUE(game.Find("restart"));
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(monday.PlusDays(30));
    game->engine.loop.SetFocused(true);
    game.RunFor(0.5);
    ASSERT_TRUE(book.record.isFinished);
    EXPECT_FALSE(game.Find("restart"));
    EXPECT_TRUE(game.Find("playForAd"));
}

// The other device may have more chapters, for example because its clock was ahead.
TEST_F(ReleasesTest, ChapterStartedOnAnotherDeviceCanBeContinued) {
    Start(monday);
    GameBook& book = Book("two_letters");
    ASSERT_EQ(book.ChapterCount(), 1);
    ASSERT_FALSE(game.Find("MyBooks"));
    book.Saves().currentChapterProgress.Set(1);
    book.Saves().SetCurrentProgress("showDialog3", false);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    game.RunFor(0.5);
    EXPECT_EQ(book.ChapterCount(), 2);
    EXPECT_EQ(book.ChapterProgress(), 1);
    EXPECT_TRUE(game.Find("MyBooks"));
}

TEST_F(ReleasesTest, BookIsInTheCalendarBeforeItsFirstChapter) {
    game.SetRemoteValue("ContentReleaseData", boost::json::parse(R"({"Data": [
        {"book_id": "two_letters", "start_chapters": 0, "publishing_chapters": 1, "publishing_frequency": 3}]})"));
    Start(monday);
    game.Tap("newReleasesButton");
    game.RunFor(0.5);
    game.Tap("wednesday");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"Kindly Stop at Ten", "COMING"}));
}

TEST_F(ReleasesTest, GenreInThePreviewOpensItsBooks) {
    Start(monday);
    game.Tap("art");
    game.RunFor(0.5);
    auto* const preview = WindowsManager::GetOpenWindow<BookPreviewWindow>();
    ASSERT_TRUE(preview);
    const auto labels = preview->Root().FindNode("label")->ParentNode()->Nodes();
    const auto genre = std::ranges::find_if(labels, [](const Node* node) { return node->IsInteractive(); });
    ASSERT_NE(genre, labels.end());
    game.Tap(**genre);
    game.RunFor(0.5);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    ASSERT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<CategoryMenuWindow>());
    EXPECT_THAT(game.Texts(), testing::Contains("Genres: 1"));
    game.RunFor(10);  // events are sent one by one
    EXPECT_THAT(boost::json::serialize(boost::json::value_from(game.Events())),
                testing::HasSubstr(R"("section":"Genres","screen":"AllBooks","screen1":"Shelves",)"
                                   R"("screen2":"BookPreviewFullscreenWindow_)"));
}

}  // namespace
}  // namespace Quenvel
