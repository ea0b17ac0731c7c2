#pragma once

#include <string>

namespace Quenvel {

// What brings the player to all books. A genre is ticked there; other texts tell where the player came from.
struct CategoryMenuRequest {
    static constexpr const char* favourites = "Favourites";  // shows the books that the player likes, and no other
    std::string key;                                         // empty: everything stays as it was left
};

}  // namespace Quenvel
