#include "books/chapters/lua_node_visits.h"

#include <algorithm>

namespace Quenvel {

int LuaNodeVisits::GetLuaNumber(std::string_view bookId, int chapter) const {
    const auto book = luaNodes.find(bookId);
    if (book == luaNodes.end()) return 0;
    const auto node = std::ranges::find(book->second, chapter, &LuaNodeRef::chapter);
    return node == book->second.end() ? 0 : node->luaNumber;
}

void LuaNodeVisits::SetLuaNumber(int number, std::string_view bookId, int chapter) {
    const auto book = luaNodes.find(bookId);
    if (book == luaNodes.end()) return;
    for (LuaNodeRef& node : book->second)
        if (node.chapter == chapter) node.luaNumber = number;
}

}  // namespace Quenvel
