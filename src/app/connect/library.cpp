#include "analytics/analytics_context.h"
#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "content/books_content_service.h"
#include "core/tester_rows.h"
#include "core/utils/random.h"
#include "library/books_service.h"
#include "library/menu/content_release_tutorial_window.h"
#include "library/menu/menu_controller.h"
#include "library/menu/player_profile_favorite_books.h"
#include "library/menu/rate_early_access_book_window.h"
#include "library/menu/recommendation_after_book_window.h"
#include "library/passes/binge_reading_pass_window.h"
#include "library/passes/book_pass_window.h"
#include "library/passes/key_free_books_window.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/screen_fader.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Gives the catalog a second to load behind the splash screen. If it takes longer, the first screen shows that it is
// still loading. The preview of the last read book loads at the same time: the library shows it at the top, and a late
// one would replace the cover before the player's eyes.
Task<> PrepareLibrary() {
    constexpr double timeout = 1;  // seconds
    BooksService& books = BooksService::Get();
    books.LoadBooks({.inBackground = true, .place = "start"});
    Task<> preview = BookImagesLoader::PreparePreview(*UserData::Get().progressionData.lastBookID);
    const double end = FrameLoop::Get().RealTime() + timeout;
    co_await Until([&] { return (!books.IsLoading() && preview.IsDone()) || FrameLoop::Get().RealTime() >= end; });
    Spawn(std::move(preview));
}

// If the catalog doesn't load in time, the player starts with the librarian's questions. They wait until an error
// message is closed, because that loads the catalog again, and the next message would cover them.
Task<> LoadBooks() {
    constexpr double timeout = 6;  // seconds
    BooksService& books = BooksService::Get();
    books.LoadBooks({.place = "Books"});
    const double end = FrameLoop::Get().RealTime() + timeout;
    const auto isLate = [&books, end] { return books.IsLoading() && FrameLoop::Get().RealTime() >= end; };
    co_await Until([&] { return books.IsLoaded() || isLate(); });
    if (!books.IsLoaded()) BooksContentService::Get().ContinueInBackground();
}

}  // namespace

void ConnectLibrary() {
    StartupHooks& start = StartupHooks::Get();
    start.beforeFirstScreen.push_back(PrepareLibrary);
    start.loadBooks = LoadBooks;
    start.openBook = [](const std::string& id) { MenuController::OpenBook(id, "Books"); };
    PopUpRegistry& popUps = PopUpRegistry::Get();
    popUps.Add<RecommendationAfterBookWindowChecker>();
    popUps.Add<BookPassV8Checker>();
    popUps.Add<BookPassV7PopUpChecker>();
    popUps.Add<KeyFreeBooksWindowChecker>();
    popUps.Add<BingeReadingPassWindowChecker>();
    popUps.Add<BingeReadingPassWindowInBookChecker>();
    popUps.Add<ContentReleaseTutorialChecker>();
    popUps.Add<RateEarlyAccessBookWindowChecker>();
    TesterRows& rows = TesterRows::Get();
    rows.Add({"OPEN WINDOW", 24, "OpenEarlyAccessBookWindow", [] {
                  const BookList& all = BooksService::Get().Catalog().visibleBooks;
                  BookList some;
                  for (int i = 0; i < 3 && !all.empty(); ++i) some.push_back(Random::Pick(all));
                  WindowsManager::OpenWindow<RateEarlyAccessBookWindow>(std::move(some), "test");
              }});
    rows.Add({"OPEN WINDOW", 26, "OpenRecommendationAfterBookWindow", [] {
                  GameBook* const book = BooksService::Get().GetRandomTrendingBook();
                  if (book)
                      WindowsManager::OpenWindow<RecommendationAfterBookWindow>({book, "TXT_RECOMMENDATION_AFTER_BOOK"},
                                                                                AnalyticsContext::Get().currentPlace);
              }});
    rows.Add({"OPEN WINDOW", 28, "OpenBingeReadingPassWindow", [] {
                  if (GameBook* const book = BooksService::Get().GetRandomTrendingBook())
                      WindowsManager::OpenWindow<BingeReadingPassWindow>(book, "test");
              }});
    rows.Add({"OPEN WINDOW", 34, "OpenKeyFreeWindow", [] { WindowsManager::OpenWindow<KeyFreeBooksWindow>("test"); }});
    rows.Add({"OPEN WINDOW", 37, "OpenNewReleasesTutor",
              [] { WindowsManager::OpenWindow<ContentReleaseTutorialWindow>("cheats"); }});
    SettingsPages::Get().favourites = [](Node& place) { Open<PlayerProfileFavoriteBooks>(place); };
    ScreenFader::Cover::Get().current = []() -> PicturePtr {
        const BooksService* const books = BooksService::Find();
        if (!books) return nullptr;
        GameBook* const book = books->SelectedBook() ? books->SelectedBook() : books->GetLastReadBook();
        return book ? book->PreviewCover().CurrentSprite() : nullptr;
    };
}

}  // namespace Quenvel
