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

// A book that new players try before it is out ends early, and they are asked what they think of it.
namespace EarlyAccessBookCheck {

std::optional<EarlyAccessBook> Find(const std::string& bookId);  // none: it is out
bool IsLimitReached(const GameBook& book);

}  // namespace EarlyAccessBookCheck

}  // namespace Quenvel
