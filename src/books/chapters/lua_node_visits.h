#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

struct LuaNodeRef {
    int chapter = 0;    // from 0
    int luaNumber = 0;  // from 1; 0 is the ordinary script
};
BOOST_DESCRIBE_STRUCT(LuaNodeRef, (), (chapter, luaNumber))

// Which variants of chapters are tried out now, by the book.
struct LuaNodeVisits {
    OrderedMap<std::string, std::vector<LuaNodeRef>> luaNodes;

    int GetLuaNumber(std::string_view bookId, int chapter) const;
    void SetLuaNumber(int number, std::string_view bookId, int chapter);  // of a chapter that is listed
};
BOOST_DESCRIBE_STRUCT(LuaNodeVisits, (), (luaNodes))

}  // namespace Quenvel
