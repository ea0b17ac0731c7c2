#pragma once

#include "core/services/game_services.h"
#include "library/passes/lent_books.h"

namespace Quenvel {

// One pass at a time, for a book that the player is likely to go on with.
class BookPassV7Service : public GameService {
  public:
    // The book that gets the next pass, or none. What the start of the game suggests is asked for once in a run; what a
    // book that was left suggests, each time.
    GameBook* ChooseBook();
    static int ActivateBookPass(const GameBook& book);  // gives its hours
    static LentBooks::Ends GetRunning();

  private:
    bool hasChosenAtStart = false;
};

// Several passes side by side, for books that the player has not begun; a new one once in a session.
class BookPassV8Service : public GameService {
  public:
    static bool FeatureEnabled();
    static GameBook* GetBookForActivation();            // none when no pass is due
    static int ActivateBookPass(const GameBook& book);  // gives its hours
    static LentBooks::Ends GetRunning();
};

}  // namespace Quenvel
