#pragma once

#include <string>
#include <vector>

#include "engine/events/signal.h"

namespace Quenvel {

class GameBook;

// The passes that run now, whatever feature gave them. The player's data asks here whether a book is open.
class RunningPasses : public Owner {
  public:
    RunningPasses();

    // Those that come first in the library.
    static std::vector<std::string> GetPromotedBooks();
    // A pass has begun: everybody is told, now and when it ends.
    void Announce(const std::string& bookId);
    // The next chapter is opened for good: it stays so when the pass has ended. Nothing happens without a pass, or when
    // the chapter is open already.
    static void OpenChapterWithPass(GameBook& book, const std::string& place);

  private:
    void WaitForNextEnd();

    Connection nextEnd;
};

}  // namespace Quenvel
