#pragma once

#include <string>

namespace Quenvel {

class GameBook;

namespace BookListHelper {

// Where in a book something happened, for reports. Empty for no book.
std::string FormatBookProgress(const GameBook* book);      // by the chapter's number, from 1
std::string FormatBookReadProgress(const GameBook* book);  // by the count of chapters read
bool HasMarkedExtra(const GameBook& book);                 // the book has sound

}  // namespace BookListHelper

}  // namespace Quenvel
