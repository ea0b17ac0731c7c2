#pragma once

#include <string>

namespace Quenvel {

class GameBook;

// Where in a chapter each consequence was written. Going back to a choice takes back what came since.
namespace RemPositionStore {

// A position keeps its first one.
void Add(const std::string& rem, const std::string& bookId, int chapter, int position);
void Delete(const std::string& bookId, int chapter);
void DeleteBook(const GameBook& book);
// Takes back what was written at this position or later.
void RollBack(GameBook& book, int chapter, int position);

}  // namespace RemPositionStore

}  // namespace Quenvel
