#pragma once

#include <vector>

#include "library/menu/menu_category.h"

namespace Quenvel {

// The rows of the library's page for this player, in their order. Empty ones are left out.
std::vector<MenuCategoryInfo> GetMenuRows(const BooksService& books);

}  // namespace Quenvel
