#pragma once

#include "story/script/custom_lua_script.h"

namespace Quenvel {

// A table as scripts hand it over: ReadTable("{ { id = 1, type = 'Free', text = 'Yes' } }").
inline ScriptRecord ReadTable(const std::string& lua) { return std::get<ScriptRecord>(ReadScriptValue(lua)); }

}  // namespace Quenvel
