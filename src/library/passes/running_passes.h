#pragma once

#include <string>
#include <vector>

#include "engine/events/signal.h"

namespace Quenvel {

class GameBook;

// The active passes of all features. The player's data asks this class whether a pass opens a book.
class RunningPasses : public Owner {
  public:
    RunningPasses();

    // Returns the IDs of the books that the library recommends because the player has a pass for them.
    static std::vector<std::string> GetRecommendedBooks();
    // Returns the ID of the book that the player has last opened with a pass. Empty if its pass has ended. Wherever
    // books are listed, it comes first, followed by the other books with a pass.
    static std::string GetPromotedBook();
    // Call it when a pass has started. Publishes an event now and when the pass ends.
    void PublishChange(const std::string& bookId);
    // Unlocks the next chapter permanently, even after the end of the pass. Returns false if the book has no pass or if
    // the chapter is unlocked already.
    static bool UnlockChapter(GameBook& book);
    // Reports to analytics that the player reads a chapter with a pass.
    static void ReportChapter(const GameBook& book, const std::string& place);

  private:
    void WaitForNextEnd();

    Connection nextEnd;
};

}  // namespace Quenvel
