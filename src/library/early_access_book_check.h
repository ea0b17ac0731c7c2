#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

namespace Quenvel {

class GameBook;

struct EarlyAccessBook {
    int chaptersToShow = 0;
    std::vector<std::string> recommendedBooks;
};
BOOST_DESCRIBE_STRUCT(EarlyAccessBook, (), (chaptersToShow, recommendedBooks))

// New players may read the first chapters of a book before its release, and are then asked to rate it.
namespace EarlyAccessBookCheck {

std::optional<EarlyAccessBook> Find(const std::string& bookId);  // nullopt if the book has been released
bool IsLimitReached(const GameBook& book);

}  // namespace EarlyAccessBookCheck

}  // namespace Quenvel
