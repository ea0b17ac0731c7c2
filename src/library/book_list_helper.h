#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/text/ordered_map.h"

namespace Quenvel {

class GameBook;
using BookList = std::vector<GameBook*>;

namespace BookListHelper {

// Where in a book something happened, for reports. Empty for no book.
std::string FormatBookProgress(const GameBook* book);      // by the chapter's number, from 1
std::string FormatBookReadProgress(const GameBook* book);  // by the count of chapters read

// Free tags of a book, in any case of letters.
bool HasExtra(const GameBook& book, std::string_view tag);
bool HasMarkedExtra(const GameBook& book);  // the book has sound
bool IsSoundTag(std::string_view tag);

// "Fairy tale" has the text "TXT_GENRE_FAIRY_TALE", the tag "With Music" "TXT_EXTRA_WITH_MUSIC". Without a text they
// are shown as the book writes them.
std::string LocalizeGenre(const std::string& genre);
std::string LocalizeExtra(const std::string& tag);
// The first two, for a person: "Romance • Mystery". A fantasy book has genres of its own.
std::string GenreLine(const GameBook& book);
// "Chapter 2 of 3": the next one to read, or the last.
std::string ChapterLine(const GameBook& book);
// Those that have a picture of their own, with its name.
OrderedMap<std::string, std::string> GetGenrePictures();

}  // namespace BookListHelper

}  // namespace Quenvel
