#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

class GameBook;

// The active passes of all features. The player's data asks this class whether a pass opens a book.
class RunningPasses : public Owner, public Singleton<RunningPasses> {
  public:
    RunningPasses();

    // Returns the IDs of the books that the library recommends because the player has a pass for them.
    static std::vector<std::string> GetRecommendedBooks();
    // Returns the ID of the book that the player has last opened with a pass. Empty if its pass has ended.
    static std::string GetPromotedBook();
    // Moves the promoted book to the front of a list, followed by the other books that the player has a pass for.
    // `id` returns the ID of an element.
    template <class Books, class Id = std::identity>
    static void PutFirst(Books& books, Id id = {}) {
        std::ranges::stable_partition(books, HasPass, id);
        const auto isPromoted = [promoted = GetPromotedBook()](const std::string& book) { return book == promoted; };
        std::ranges::stable_partition(books, isPromoted, id);
    }
    // Call it when a pass has started. Publishes an event now and when the pass ends.
    void PublishChange(const std::string& bookId);
    // Unlocks the next chapter permanently, even after the end of the pass. Returns false if the book has no pass or if
    // the chapter is unlocked already.
    static bool UnlockChapter(GameBook& book);
    // Reports to analytics that the player reads a chapter with a pass.
    static void ReportChapter(const GameBook& book, const std::string& place);

  private:
    static bool HasPass(const std::string& bookId);
    void WaitForNextEnd();

    Connection nextEnd;
};

}  // namespace Quenvel
