#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/services/game_services.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"

namespace Quenvel {

// The books of the catalogue as this player finds them in the library, each list in the catalogue's order.
struct BookCatalog {
    BookList allBooks;  // those that the player may not see are in no other list
    BookList visibleBooks;
    BookList startedBooks;
    BookList freshBooks;
    std::vector<std::string> recommendedBooks;  // ids; the catalogue may lack one
};

// All books of the catalogue, and the one that is being read.
class BooksService : public GameService {
  public:
    struct LoadRequest {
        bool inBackground = false;  // else the player sees that something is loaded
        std::function<void()> onComplete;
        std::string place;
        bool refresh = false;  // asks again, for books that are new
    };
    // A load that fails is tried again when the player has read why; one that nobody sees, when somebody asks again.
    // One that is under way serves whoever comes later.
    void LoadBooks(LoadRequest request);
    bool IsLoaded() const { return isLoaded; }
    bool IsLoading() const;
    Signal<> BooksLoaded;

    const BookCatalog& Catalog() const { return catalog; }
    void RebuildLists();  // when the player has read on, or came from another place
    GameBook* TryGetBook(std::string_view id) const;
    bool IsBookRemoved(std::string_view id) const;  // taken from the library by remote configuration
    // Removed, or for the eyes of marketing only, as books that are still to come.
    bool IsBookHidden(const GameBook& book) const;

    GameBook* GetLastReadBook() const;
    GameBook* TryGetOnboardingBook() const;
    GameBook* GetRandomTrendingBook() const;  // among those not read to their end; any of them when none is trending

    GameBook* SelectedBook() const { return selectedBook; }  // the one being read; none outside of a book
    void SetSelectedBook(GameBook* book);                    // none closes its chapter

    // Opens the chapter at the book's progress, whatever that takes, and shows the reading scene.
    void LoadBookCurrentChapter(GameBook& book, const std::string& place, const std::string& action);

    // Books whose reader was offered to go back to a missed choice.
    bool HasShownGoBack(const std::string& bookId) const;
    void AddShownGoBack(const std::string& bookId);

    void SendReadingUserProperties() const;

  private:
    Task<bool> Start() override;
    void PopulateCatalogue(const Books& books);
    void ReadRemovedBooks();
    void LoadAlternativeCovers();
    Task<> LoadCover(GameBook* book, std::string address);
    void OnChapterLoaded(GameBook& book, std::shared_ptr<const BookChapter> chapter, const std::string& place,
                         const std::string& action);
    static void ReportChapterOpen(const GameBook& book, const std::string& place, const std::string& action);

    std::vector<std::unique_ptr<GameBook>> books;
    BookCatalog catalog;
    GameBook* selectedBook = nullptr;
    bool isLoaded = false;
    std::vector<std::function<void()>> waiting;            // for the catalogue
    std::set<std::string, std::less<>> alternativeCovers;  // ids of the books that have one
    std::optional<std::vector<std::string>> removedBooks;  // once the player has chosen a first book
};

}  // namespace Quenvel
