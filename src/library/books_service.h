#pragma once

#include "core/services/game_services.h"
#include "library/game_book.h"

namespace Quenvel {

// All books of the catalogue, and the one that is being read.
class BooksService : public GameService {
  public:
    GameBook* SelectedBook() const;  // the one being read or looked at; none when there is none
    GameBook* TryGetBook(std::string_view id) const;

    // Opens the chapter at the book's progress, whatever that takes, and shows the reading scene.
    void LoadBookCurrentChapter(GameBook& book, const std::string& place, const std::string& action);

    bool IsLoading() const;  // the catalogue
    Signal<> BooksLoaded;

    // Books whose reader was offered to go back to a missed choice.
    bool HasShownGoBack(const std::string& bookId) const;
    void AddShownGoBack(const std::string& bookId);
};

}  // namespace Quenvel
