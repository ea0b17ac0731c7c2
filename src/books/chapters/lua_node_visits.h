#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

struct LuaNodeRef {
    int chapter = 0;    // zero-based
    int luaNumber = 0;  // the variant, from 1; 0 is the regular script
};
BOOST_DESCRIBE_STRUCT(LuaNodeRef, (), (chapter, luaNumber))

// The script variants that are being A/B tested, by book ID.
struct LuaNodeVisits {
    OrderedMap<std::string, std::vector<LuaNodeRef>> luaNodes;

    int GetLuaNumber(std::string_view bookId, int chapter) const;
    void SetLuaNumber(int number, std::string_view bookId, int chapter);  // only if the chapter is listed
};
BOOST_DESCRIBE_STRUCT(LuaNodeVisits, (), (luaNodes))

}  // namespace Quenvel
