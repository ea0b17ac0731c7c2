#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"

namespace Quenvel {

// The books that the library offers to this player. Each list is in the catalog's order.
struct BookCatalog {
    BookList allBooks;  // the only list with hidden and fantasy books
    BookList visibleBooks;
    BookList startedBooks;
    BookList freshBooks;
    std::vector<std::string> recommendedBooks;  // IDs; the catalog may lack some of them
    bool operator==(const BookCatalog&) const = default;
};

// Owns all books of the catalog and knows which one is being read.
class BooksService : public GameService, public Current<BooksService> {
  public:
    struct LoadRequest {
        bool inBackground = false;  // doesn't show the loading window
        std::function<void()> onComplete;
        std::string place;
        bool refresh = false;   // loads the catalog again, to get new books
        PicturePtr background;  // of the loading window; nullptr: a general picture
    };
    // Loads the catalog unless it is loaded already. If that fails, the player sees a message and can retry; a load in
    // the background is retried only by the next call. Calls during a load wait for its result.
    void LoadBooks(LoadRequest request);
    bool IsLoaded() const { return isLoaded; }
    bool IsLoading() const;
    Signal<> BooksLoaded;

    const BookCatalog& Catalog() const { return catalog; }
    void RebuildLists();      // updates `Catalog()` after anything that its lists depend on has changed
    Signal<> CatalogChanged;  // raised when `Catalog()` has changed or a book has got new chapters
    GameBook* TryGetBook(std::string_view id) const;
    bool IsBookRemoved(std::string_view id) const;  // by remote configuration
    // Whether the player may not see the book: it was removed, or only marketing may see it, like upcoming books.
    bool IsBookHidden(const GameBook& book) const;

    GameBook* GetLastReadBook() const;
    GameBook* TryGetOnboardingBook() const;
    GameBook* GetRandomTrendingBook() const;  // unfinished; if none is trending, any unfinished book

    GameBook* SelectedBook() const { return selectedBook; }  // the one being read, or nullptr
    void SetSelectedBook(GameBook* book);                    // nullptr closes the open chapter

    // Loads and opens the chapter that the player has reached, and shows the reading scene.
    void LoadBookCurrentChapter(GameBook& book, const std::string& place, const std::string& action);

    void SendReadingUserProperties() const;

  private:
    Task<bool> Start() override;
    void PopulateCatalog(const Books& books);
    void ReadRemovedBooks();
    Task<> LoadAlternativeCovers();
    Task<> LoadCover(GameBook* book, std::string address);
    void OnChapterLoaded(GameBook& book, std::shared_ptr<const BookChapter> chapter, const std::string& place,
                         const std::string& action);
    static void ReportChapterOpen(const GameBook& book, const std::string& place, const std::string& action);

    std::vector<std::unique_ptr<GameBook>> books;
    BookCatalog catalog;
    GameBook* selectedBook = nullptr;
    bool isLoaded = false;
    std::vector<std::function<void()>> onLoaded;           // of the calls that wait for the catalog
    std::set<std::string, std::less<>> alternativeCovers;  // IDs of the books that have one
    std::optional<std::vector<std::string>> removedBooks;  // IDs; nullopt until they have been read
};

}  // namespace Quenvel
