#pragma once

#include <string>
#include <vector>

namespace Quenvel {

class GameBook;

struct BookLabel {
    std::string icon;
    std::string text;
    std::string genre = {};  // a tap shows its books; empty for labels that aren't genres
};

// Returns the labels for a book's preview: progress, genres, whether it is complete, extras and series.
std::vector<BookLabel> GetBookLabels(const GameBook& book);

}  // namespace Quenvel
