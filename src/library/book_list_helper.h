#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

class GameBook;
using BookList = std::vector<GameBook*>;

namespace BookListHelper {

// Describe the player's position in a book for analytics. Both return an empty string for nullptr.
std::string FormatBookProgress(const GameBook* book);      // with the current chapter's number, from 1
std::string FormatBookReadProgress(const GameBook* book);  // with the number of chapters read

// Free-form tags of a book. Case is ignored.
bool HasExtra(const GameBook& book, std::string_view tag);
bool HasMarkedExtra(const GameBook& book);  // the book has sound
bool IsSoundTag(std::string_view tag);

// Ignores case and spaces, which may differ between the catalog and the remote configuration.
bool IsSameGenre(const std::string& one, const std::string& other);
// Translate a genre (text key "TXT_GENRE_FAIRY_TALE" for "Fairy tale") or a tag ("TXT_EXTRA_WITH_MUSIC" for "With
// Music"). Without a translation they return the name itself.
std::string LocalizeGenre(const std::string& genre);
std::string LocalizeExtra(const std::string& tag);
// The book's first genres, translated: "Romance • Mystery". Fantasy books have their own genres.
std::string GenreLine(const GameBook& book, std::string_view separator = " • ");
// "Chapter 2 of 3": the next chapter to read, or the last one if the book is finished.
std::string ChapterLine(const GameBook& book);
// Returns the name of the genre's configured picture, or of a star if there is none.
std::string GetGenrePicture(const std::string& genre);

}  // namespace BookListHelper

}  // namespace Quenvel
