#pragma once

#include "core/services/game_services.h"
#include "engine/current.h"
#include "library/passes/free_books.h"

namespace Quenvel {

// Gives one pass at a time, for a book that the player is likely to continue.
class BookPassV7Service : public GameService, public Current<BookPassV7Service> {
  public:
    // Returns the book for the next pass, or nullptr. After the player has left a book, the configuration for that book
    // decides. Otherwise it is a book that the player has started, and only once per start of the game.
    GameBook* ChooseBook();
    static int ActivateBookPass(const GameBook& book);  // returns its duration in hours
    static FreeBooks::EndTimes GetRunning();

  private:
    bool hasChosenAtStart = false;
};

// Gives several passes at the same time, for books that the player hasn't started. At most one new pass per session.
class BookPassV8Service : public GameService, public Current<BookPassV8Service> {
  public:
    static bool FeatureEnabled();
    static GameBook* GetBookForActivation();            // nullptr if no pass is due
    static int ActivateBookPass(const GameBook& book);  // returns its duration in hours
    static FreeBooks::EndTimes GetRunning();
};

}  // namespace Quenvel
