#pragma once

#include <string>
#include <vector>

namespace Quenvel {

class GameBook;

struct BookLabel {
    std::string icon;
    std::string text;
    std::string genre = {};  // whose books a tap shows; none for other labels
};

// What a preview says of a book beside its title: how far one is, its genres, whether it is complete, its extras and
// series.
std::vector<BookLabel> GetBookLabels(const GameBook& book);

}  // namespace Quenvel
