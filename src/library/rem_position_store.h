#pragma once

#include <string>

namespace Quenvel {

class GameBook;

// Stores the position in the chapter at which the story remembered each consequence ("rem") of a choice. When the
// player goes back, later ones are removed.
namespace RemPositionStore {

// Does nothing if there is one at this position that the book still remembers.
void Add(const std::string& rem, const GameBook& book, int chapter, int position);
void Delete(const std::string& bookId, int chapter);
void DeleteBook(const GameBook& book);
// Removes what was remembered at this position or later, here and in the book's saves.
void RollBack(GameBook& book, int chapter, int position);

}  // namespace RemPositionStore

}  // namespace Quenvel
