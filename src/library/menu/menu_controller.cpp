#include "library/menu/menu_controller.h"

#include "analytics/analytics_context.h"
#include "content/books_content_service.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/random.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/reward_service.h"
#include "engine/view/node.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/link_targets.h"
#include "library/menu/tab_bar_controller.h"
#include "library/preview/book_preview_window.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Since the start of the game.
struct MenuVisits : Singleton<MenuVisits> {
    int count = 0;
    bool hasWatchedAd = false;  // to unlock a chapter; then no interstitial is shown
};

BooksService& Library() { return BooksService::Get(); }
std::string& CurrentPlace() { return AnalyticsContext::Get().currentPlace; }

// Returns the book that the player has read last. Returns nullptr if the player can't continue it.
GameBook* FindBookToContinue() {
    const BooksService& books = Library();
    GameBook* const last = books.GetLastReadBook();
    if (!last || last->IsEndBookProgress() || last->record.isFantasy || books.IsBookHidden(*last)) return nullptr;
    return last;
}

void ShowReadInterstitial(const std::string& place) {
    AdsService& ads = AdsService::Get();
    if (ads.CanShowInterstitial()) ads.ShowInterstitial({}, place, "open_book", AdPlacement::Interstitial);
}

}  // namespace

std::unique_ptr<SceneObject> MakeMenuScene() {
    std::unique_ptr<Node> scene = Layouts::Get().Build("menu_scene");
    scene->Add<MenuController>();
    return scene;
}

void MenuController::OnCreated() {
    GameManager::Get().ChatsExploreRequested.Connect(this, [this] {
        isInChats = !Library().IsLoaded();
        if (isInChats) BooksContentService::Get().ContinueInBackground();
    });
}

void MenuController::OnStarted() {
    GameManager& manager = GameManager::Get();
    manager.BookPreviewRequested.Connect(this, [](const std::string& id, const std::string&,
                                                  const std::string& source) { OpenBookPreview(id, source); });
    manager.ChatsGoHome.Connect(this, [this] {
        if (std::exchange(isInChats, false)) return LoadBooks();
        EventsManager::Get().Publish(ShowForYouTabEvent());
        Run(ShowPendingWindows());
    });

    BooksService& books = Library();
    books.SetSelectedBook(nullptr);
    UserData::Get().progressionData.currentID.Set("");  // the chapter may have failed to load
    ++MenuVisits::Get().count;
    manager.SetSplashOnTop(false);
    if (books.IsLoaded()) books.RebuildLists();
    LoadBooks();
    manager.CloseSplashWindow();
}

void MenuController::LoadBooks() {
    const auto show = [menu = Ref<MenuController>(this)] {
        if (menu && !menu->isInChats && !std::exchange(menu->isOpen, true)) menu->OnBooksReady();
    };
    Library().LoadBooks({.inBackground = isInChats, .onComplete = show, .place = CurrentPlace()});
}

void MenuController::OnBooksReady() {
    const BooksService& books = Library();
    const std::string pending = std::exchange(GameManager::Get().PendingBookId, {});
    const GameBook* const pendingBook = books.TryGetBook(pending);
    if (pendingBook && !pendingBook->IsEndBookProgress() && !books.IsBookRemoved(pending)) {
        OpenBook(pending, CurrentPlace());
    } else {
        Open<TabBarController>(Object()).Select(MenuTab::ForYou);
        BooksMenuWindow& window = *WindowsManager::GetOpenWindow<BooksMenuWindow>();
        window.SetCallbacks([](const std::string& id, const std::string& place) { OpenBookPreview(id, place); },
                            [](const std::string& id, const std::string& place) { OpenBook(id, place); });
        window.SetLastReadBook(ChooseLastReadBook(books));
        // The player may have read another book on another device.
        const auto showNewer = [library = Ref(window)](const PlayerDataMergedEvent&) {
            if (library) library->SetLastReadBook(FindBookToContinue());
        };
        EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, showNewer);
        window.BuildRows(books);
        Run(ShowPendingWindows());
    }
    StartupStopwatch::Stop("menu");
    books.SendReadingUserProperties();
}

GameBook* MenuController::ChooseLastReadBook(const BooksService& books) {
    if (GameBook* const last = FindBookToContinue()) return last;
    if (GameBook* const trending = books.GetRandomTrendingBook()) return trending;
    if (GameBook* const first = books.TryGetOnboardingBook()) return first;
    const BookList& all = books.Catalog().visibleBooks;
    return all.empty() ? nullptr : Random::Pick(all);
}

// Opens the window and the book that a deep link has requested, each once, and then the pop-ups for this visit to the
// menu. Opening the menu takes long enough, so they open in the next frame. What the player has bought is shown first.
Task<> MenuController::ShowPendingWindows() {
    co_await NextFrame();
    co_await Until([] { return !RewardService::Get().IsShowing(); });
    if (ScenesService::IsChanging()) co_return;  // the next menu shows them
    const auto next = [menu = Ref(this)] {
        if (menu) menu->Run(menu->ShowPendingWindows());
    };
    LocalSettings::RunValues& run = LocalSettings::ThisRun();
    if (const std::string place = std::exchange(run.startingWindow, {}); !place.empty()) {
        OpenLinkTarget(place, next);
        co_return;
    }
    const GameBook* const book = Library().TryGetBook(std::exchange(run.startingBookId, {}));
    // Links also lead to fantasy books that aren't listed.
    if (book && (book->record.isFantasy ? !Library().IsBookRemoved(book->Id()) : !Library().IsBookHidden(*book)))
        OpenBookPreview(book->Id(), CurrentPlace() + "/link");
    PopUpController::CheckIsSomePopUpsCanBeShown(this, next);
}

bool MenuController::OpenBookPreview(const std::string& bookId, const std::string& source,
                                     std::function<void()> onClosed) {
    GameBook* const book = Library().TryGetBook(bookId);
    BookPreviewWindow* const previous = WindowsManager::GetOpenWindow<BookPreviewWindow>();
    if (!book || (previous && previous == WindowsManager::GetTopWindow())) return false;
    if (previous) previous->DefaultWindow::Close();  // without animation: another page hides it
    BookPreviewParams params{
        .book = book, .onRead = ReadBook, .onAdWatched = [] { MenuVisits::Get().hasWatchedAd = true; }};
    if (TabBarController::Find())  // inside a chapter there is no page to show the books on
        params.onLabelChosen = [](const std::string& key, const std::string& place) {
            TabBarController::ShowBooks({key, place});
        };
    WindowsManager::OpenWindow<BookPreviewWindow>(std::move(params), source, std::move(onClosed));
    return true;
}

bool MenuController::OpenBook(const std::string& bookId, const std::string& place) {
    GameBook* const book = Library().TryGetBook(bookId);
    if (book) ReadBook(*book, place);
    return book != nullptr;
}

void MenuController::ReadBook(GameBook& book, const std::string& place) {
    Library().SetSelectedBook(&book);
    Library().LoadBookCurrentChapter(book, place, "open");
    const MenuVisits& visits = MenuVisits::Get();
    if (book.ChapterProgress() > 0 && visits.count > 1 && !visits.hasWatchedAd) ShowReadInterstitial(place);
    EventsManager::Get().Publish(BookOpeningEvent());
}

}  // namespace Quenvel
