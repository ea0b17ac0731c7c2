#pragma once

#include <string>
#include <vector>

namespace Quenvel {

class GameBook;

struct BookLabel {
    std::string icon;
    std::string text;
    std::string key = {};  // a tap shows the other books with this genre, tag or series; empty if it can't be tapped
};

// Returns the labels for a book's preview: progress, genres, whether it is complete, extras and series.
std::vector<BookLabel> GetBookLabels(const GameBook& book);

}  // namespace Quenvel
