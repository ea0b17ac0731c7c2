#include "library/books_service.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/books.h"
#include "analytics/screen_path.h"
#include "content/books_content_service.h"
#include "content/content_address.h"
#include "content/creative_onboarding.h"
#include "content/downloads.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/random.h"
#include "library/recommendations_service.h"
#include "library/releases/content_release.h"
#include "library/rem_position_store.h"
#include "ui/localization/localization.h"
#include "userdata/books/books_save_data.h"
#include "userdata/events.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

BooksContentService& Content() { return BooksContentService::Get(); }

std::optional<OpenBook> Describe(const GameBook* book) {
    if (!book) return std::nullopt;
    OpenBook open{
        .id = book->Id(), .progress = book->Position().line, .path = BookListHelper::FormatBookProgress(book)};
    if (const BookChapterContent* const chapter = book->CurrentChapter()) {
        open.chapter = chapter->Index() + 1;
        open.script = chapter->GetLuaFileName();
    }
    return open;
}

Task<> LoadPreview(GameBook* book, std::string address) {
    book->PreviewCover().Replace(co_await DownloadSprite(std::move(address)));
}

}  // namespace

// Registers the callbacks through which analytics and lower layers ask about books. Nothing is loaded yet.
Task<bool> BooksService::Start() {
    AnalyticsContext::Get().openBook = [this] { return Describe(selectedBook); };
    Localization::Get().isOpenBookTranslated = [this] {
        return selectedBook && selectedBook->IsAvailableInCurrentLanguage();
    };
    // A book that is released chapter by chapter is complete when its last chapter is out.
    UserData::Get().readerData.isStoryComplete = [this](const std::string& id) {
        const GameBook* const book = TryGetBook(id);
        return !book || !book->HasCalendar() || book->record.isFinished;
    };
    EventsManager::Get().Subscribe<RemAddedEvent>(this, [this](const RemAddedEvent& added) {
        if (const GameBook* const book = TryGetBook(added.bookId))
            RemPositionStore::Add(added.rem, *book, added.chapter, added.position);
    });
    Content().bookImagesLoader.MenuImageLoaded.Connect(this, [this](const std::string& id, const PicturePtr& picture) {
        GameBook* const book = TryGetBook(id);
        if (book && !alternativeCovers.contains(id)) book->cover.Set(picture);
    });
    // New chapters may have been released on a new day or while the game was in the background.
    const auto refresh = [this](const auto&...) {
        if (isLoaded && !selectedBook) RebuildLists();
    };
    EventsManager::Get().Subscribe<NewDayEvent>(this, refresh);
    GameManager::Get().PauseChanged.Connect(this, [refresh](bool isPaused) {
        if (!isPaused) refresh();
    });
    // The player may have read other books or further chapters on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, refresh);
    GameManager::Get().LanguageChanged.Connect(this, [this] {
        if (!isLoaded) return;
        RebuildLists();
        if (RemoteConfigProvider::IsEnabled(keys::EnableBookImagesLocalization))
            Content().bookImagesLoader.LoadBookImages();
    });
    co_return true;
}

// --- The catalog -----------------------------------------------------------------------------------------------------

bool BooksService::IsLoading() const { return Content().IsLoading(); }

void BooksService::LoadBooks(LoadRequest request) {
    if (isLoaded && !request.refresh) {
        if (request.onComplete) request.onComplete();
        return;
    }
    if (!request.inBackground && !ConnectivityService::HasInternet()) {
        ConnectivityService::ShowNetworkErrorWindow([this, request] { LoadBooks(request); }, request.place);
        return;
    }
    onLoaded.push_back(request.onComplete);
    if (IsLoading()) {
        if (!request.inBackground) Content().AwaitBooks({}, request.place);
        return;
    }
    // The player has confirmed the error message, so the retry shows the loading window.
    const auto retry = [this, place = request.place, refresh = request.refresh] {
        LoadBooks({.place = place, .refresh = refresh});
    };
    Content().LoadBooksFromBundle(
        {.place = request.place, .showLoading = !request.inBackground, .background = request.background},
        [this](const std::shared_ptr<Books>& loaded) { PopulateCatalog(*loaded); }, retry);
}

void BooksService::PopulateCatalog(const Books& loaded) {
    ReadRemovedBooks();
    for (const Book& record : loaded.newBooks) {
        if (record.id.empty() || TryGetBook(record.id) || IsBookRemoved(record.id)) continue;
        books.push_back(std::make_unique<GameBook>(record));
        catalog.allBooks.push_back(books.back().get());
    }
    RebuildLists();
    Run(LoadAlternativeCovers());  // nothing waits for the downloads
    if (Localization::Current().code != "en" && RemoteConfigProvider::IsEnabled(keys::EnableBookImagesLocalization))
        Content().bookImagesLoader.LoadBookImages();
    isLoaded = true;
    for (const auto& callback : std::exchange(onLoaded, {}))
        if (callback) callback();
    BooksLoaded.Raise();
}

// Reads the list unless it is already known. Does nothing until the player has chosen a first book or is in the library
// without one. The first book is never removed.
void BooksService::ReadRemovedBooks() {
    const OnboardingData& onboarding = UserData::Get().onboardingData;
    if (removedBooks || (!onboarding.passed && !ScenesService::IsMenuSceneActive())) return;
    removedBooks.emplace();
    if (RemoteConfigProvider::IsEnabled(keys::EnableRemoveContent))
        removedBooks = RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::RemoveContentData);
    std::erase(*removedBooks, *onboarding.selectedBookId);
}

bool BooksService::IsBookRemoved(std::string_view id) const {
    return removedBooks && std::ranges::find(*removedBooks, id) != removedBooks->end();
}

bool BooksService::IsBookHidden(const GameBook& book) const {
    const bool isForMarketing = book.record.comingSoon || book.record.isMarketingOnly;
    return (isForMarketing && !UserData::Get().premiumData.isMarketing) || IsBookRemoved(book.Id());
}

void BooksService::RebuildLists() {
    ReadRemovedBooks();
    const BookCatalog before = std::exchange(catalog, {});
    const BookList& all = before.allBooks;
    const bool hasNewChapters = ContentReleases::Apply(all);
    for (GameBook* const book : all) {
        if (book->record.isFantasy || IsBookHidden(*book)) continue;
        catalog.visibleBooks.push_back(book);
        if (book->record.isFresh) catalog.freshBooks.push_back(book);
        if (book->Saves().IsBegun()) catalog.startedBooks.push_back(book);
    }
    catalog.allBooks = all;
    if (const auto* const recommendations = RecommendationsService::Find())
        catalog.recommendedBooks = recommendations->GetRecommendedBookIds(catalog.visibleBooks);
    if (hasNewChapters || catalog != before) CatalogChanged.Raise();
}

// --- Covers ----------------------------------------------------------------------------------------------------------

Task<> BooksService::LoadAlternativeCovers() {
    using Covers = OrderedMap<std::string, std::vector<std::string>>;  // menu cover, preview
    std::vector<Task<>> downloads;
    if (RemoteConfigProvider::IsEnabled(keys::EnableAlternativeBookCovers))
        for (const auto& [id, names] : RemoteConfigProvider::GetOrDefault<Covers>(keys::AlternativeBookCoversData))
            if (GameBook* const book = TryGetBook(id); book && !names.empty())
                downloads.push_back(
                    LoadCover(book, ContentAddress(Config<StorageConfig>().alternativeCoversFolder, names[0])));
    co_await All(std::move(downloads));

    // The covers from the ad that the player came from. They come last because they replace any other cover.
    const auto* const creative = CreativeSpecificOnboardingService::Find();
    const auto content = creative ? creative->TryGetContentData() : std::nullopt;
    GameBook* const book = content ? TryGetBook(content->BookId) : nullptr;
    const OnboardingData& onboarding = UserData::Get().onboardingData;
    if (book && !onboarding.overrideBookCoverMenu->empty())
        Run(LoadCover(book, ContentAddress(*onboarding.overrideBookCoverMenu)));
    if (book && !onboarding.overrideBookCover->empty())
        Run(LoadPreview(book, ContentAddress(*onboarding.overrideBookCover)));
}

Task<> BooksService::LoadCover(GameBook* book, std::string address) {
    const PicturePtr picture = co_await DownloadSprite(std::move(address));
    if (!picture) co_return;  // the default cover stays
    alternativeCovers.insert(book->Id());
    book->cover.Set(picture);
}

// --- Finding books ---------------------------------------------------------------------------------------------------

GameBook* BooksService::TryGetBook(std::string_view id) const {
    const auto found = std::ranges::find_if(books, [&](const auto& book) { return book->Id() == id; });
    return found == books.end() ? nullptr : found->get();
}

GameBook* BooksService::GetLastReadBook() const {
    const std::string& id = UserData::Get().progressionData.lastBookID;
    if (id.empty()) return books.empty() ? nullptr : books.front().get();
    return TryGetBook(id);
}

GameBook* BooksService::TryGetOnboardingBook() const {
    return TryGetBook(*UserData::Get().onboardingData.selectedBookId);
}

GameBook* BooksService::GetRandomTrendingBook() const {
    BookList unfinished;
    BookList trending;
    for (GameBook* const book : catalog.visibleBooks) {
        if (book->IsEndBookProgress()) continue;
        unfinished.push_back(book);
        if (book->record.isTrending) trending.push_back(book);
    }
    if (unfinished.empty()) return nullptr;
    return Random::Pick(trending.empty() ? unfinished : trending);
}

// --- Reading ---------------------------------------------------------------------------------------------------------

void BooksService::SetSelectedBook(GameBook* book) {
    if (!book) Content().chapterAssetsLoader.Cancel();  // a stalled load would block the next book
    if (!book && selectedBook) selectedBook->UnloadChapterHeroBundles();
    if (book && !selectedBook) {
        const std::string_view language =
            book->IsAvailableInCurrentLanguage() ? Localization::Current().code : std::string_view("en");
        AnalyticsSender::SendEvent(
            events::BookStarted(book->Id(), book->BookAnalyticsType(), language, GetScreenPath()));
    }
    selectedBook = book;
}

void BooksService::LoadBookCurrentChapter(GameBook& book, const std::string& place, const std::string& action) {
    if (book.ChapterCount() == 0) return;
    EventsManager::Get().Publish(ChapterLoadingStartedEvent());
    const int chapter = std::min(book.ChapterProgress(), book.ChapterCount() - 1);
    const bool isNew = chapter == 0 && book.Saves().CurrentProgress() == BookSaveData::StartOfChapter;
    Content().chapterAssetsLoader.LoadChapter(
        {.bookId = book.Id(),
         .bundleName = book.record.chaptersData[static_cast<std::size_t>(chapter)].bundleName,
         .place = place,
         .isBookNew = isNew},
        [this, &book, place, action](const std::shared_ptr<BookChapter>& loaded) {
            OnChapterLoaded(book, loaded, place, action);
        });
}

void BooksService::OnChapterLoaded(GameBook& book, std::shared_ptr<const BookChapter> chapter, const std::string& place,
                                   const std::string& action) {
    if (selectedBook != &book) return;  // the player has left the book
    book.OpenChapter(std::move(chapter));
    book.AdvanceLastPaidChapter();  // the chapter stays unlocked when unlimited reading ends
    ReportChapterOpen(book, place, action);
    EventsManager::Get().Publish(BookChapterOpenedEvent{book.CurrentChapter()->Index() + 1});
    ScenesService::Get().LoadGameScene([] { Content().CloseLoadingWindow("chapter"); });
}

void BooksService::ReportChapterOpen(const GameBook& book, const std::string& place, const std::string& action) {
    const int index = book.CurrentChapter()->Index();
    const int number = Sum(index, 1);
    const bool isAtStart = book.Saves().CurrentProgress() == BookSaveData::StartOfChapter;
    const bool wasRestarted = book.Saves().WasChapterRestarted(index);
    std::string reported = action;
    if (isAtStart && wasRestarted)
        reported = "restart";
    else if (isAtStart && action != "next")
        reported = "start";
    AnalyticsSender::SendEvent(events::ChapterOpened(book.Id(), book.BookAnalyticsType(), number, reported, place));
    if (isAtStart && !wasRestarted)
        AnalyticsSender::SendEvent(events::ChapterStarted(book.Id(), book.BookAnalyticsType(), number, place));
}

void BooksService::SendReadingUserProperties() const {
    const auto report = [this](std::string_view state, bool isFantasy) {
        const auto count = std::ranges::count_if(books, [&](const auto& book) {
            const bool isFinished = book->ChapterCount() > 0 && book->IsEndBookProgress();
            const bool isStarted = !isFinished && book->Saves().CurrentProgress() != BookSaveData::StartOfChapter;
            return book->record.isFantasy == isFantasy && (state == "finished" ? isFinished : isStarted);
        });
        AnalyticsSender::SetUserProperty(
            properties::BooksRead(state, isFantasy ? "fantasy" : "regular", static_cast<int>(count)));
    };
    report("finished", true);
    report("started", false);
    report("finished", false);
    report("started", true);
}

}  // namespace Quenvel
