#pragma once

#include <vector>

#include "library/menu/menu_category.h"

namespace Quenvel {

// Returns the library's rows for this player, in the order in which they are shown. Empty rows are left out.
std::vector<MenuCategoryInfo> GetMenuRows(const BooksService& books);

}  // namespace Quenvel
