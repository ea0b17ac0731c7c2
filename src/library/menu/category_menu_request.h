#pragma once

#include <string>

namespace Quenvel {

// Opens the page with all books. If `key` is a genre, a tag or a series, the page shows only its books.
struct CategoryMenuRequest {
    static constexpr const char* favourites = "Favourites";  // shows only the books that the player likes
    std::string key;                                         // empty: all books, or those of the genres chosen last
    std::string title = key.empty() ? "AllBooks" : key;      // where the request comes from, for analytics
};

}  // namespace Quenvel
