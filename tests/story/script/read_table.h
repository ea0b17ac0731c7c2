#pragma once

#include "story/script/custom_lua_script.h"

namespace Quenvel {

// Parses a table in Lua syntax: ReadTable("{ { id = 1, type = 'Free', text = 'Yes' } }").
inline ScriptRecord ReadTable(const std::string& lua) { return std::get<ScriptRecord>(ReadScriptValue(lua)); }

}  // namespace Quenvel
