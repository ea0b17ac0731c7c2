#include "story/script/lua_environment.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace Quenvel {

namespace {

constexpr std::size_t memoryLimit = 64 << 20;
constexpr int stepLimit = 10'000'000;  // between two waits
constexpr int deepestTable = 8;
constexpr std::size_t longestTable = 1000;

// The library's own never ends for an empty text.
int RepeatText(lua_State* lua) {
    if (luaL_len(lua, 1) == 0 && lua_isnoneornil(lua, 3)) {
        lua_pushliteral(lua, "");
        return 1;
    }
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, 1);
    return 1;
}

void EndAfterTooManySteps(lua_State* thread, lua_Debug*) { luaL_error(thread, "the script goes on without an end"); }

bool ComesBefore(const ScriptRecord::Field& a, const ScriptRecord::Field& b) {
    const auto* const placeA = std::get_if<std::int64_t>(&a.first);
    const auto* const placeB = std::get_if<std::int64_t>(&b.first);
    if (placeA && placeB) return *placeA < *placeB;
    if (placeA || placeB) return placeA != nullptr;
    return ToText(a.first) < ToText(b.first);
}

}  // namespace

LuaEnvironment::LuaEnvironment() {
    lua = lua_newstate(&Allocate, this);
    if (!lua) throw std::bad_alloc();
    luaL_requiref(lua, "_G", luaopen_base, 1);
    lua_newtable(lua);  // becomes the globals
    for (const char* const name : {"ipairs", "pairs", "select", "tonumber", "tostring", "type"}) {
        lua_getfield(lua, 1, name);
        lua_setfield(lua, 2, name);
    }
    for (const luaL_Reg& library :
         {luaL_Reg{"string", luaopen_string}, {"table", luaopen_table}, {"math", luaopen_math}}) {
        luaL_requiref(lua, library.name, library.func, 0);
        lua_setfield(lua, 2, library.name);
    }
    lua_getfield(lua, 2, "string");
    lua_pushnil(lua);
    lua_setfield(lua, 3, "dump");
    lua_getfield(lua, 3, "rep");
    lua_pushcclosure(lua, &RepeatText, 1);
    lua_setfield(lua, 3, "rep");
    lua_getfield(lua, 2, "table");
    lua_pushnil(lua);
    lua_setfield(lua, 4, "move");  // another one that can go on for ever within one step
    lua_settop(lua, 2);
    lua_rawseti(lua, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    lua_settop(lua, 0);
}

LuaEnvironment::~LuaEnvironment() { lua_close(lua); }

void* LuaEnvironment::Allocate(void* environment, void* block, std::size_t oldSize, std::size_t newSize) {
    LuaEnvironment& self = *static_cast<LuaEnvironment*>(environment);
    const std::size_t freed = block ? oldSize : 0;  // without a block the old size says what it is for
    if (newSize == 0) {
        std::free(block);
        self.used -= freed;
        return nullptr;
    }
    if (self.isLimited && newSize > freed && self.used - freed + newSize > memoryLimit) return nullptr;
    void* const moved = std::realloc(block, newSize);
    if (moved) self.used += newSize - freed;
    return moved;
}

int LuaEnvironment::Resume(lua_State* thread, int arguments, int& results) {
    lua_sethook(thread, &EndAfterTooManySteps, LUA_MASKCOUNT, stepLimit);
    const bool before = std::exchange(isLimited, true);
    const int status = lua_resume(thread, nullptr, arguments, &results);
    isLimited = before;
    return status;
}

ScriptClosure LuaEnvironment::Keep(lua_State* thread, int index) {
    lua_pushvalue(thread, index);
    return ScriptClosure(std::make_shared<LuaFunction>(*this, luaL_ref(thread, LUA_REGISTRYINDEX)));
}

LuaFunction::LuaFunction(LuaEnvironment& of, int itsReference)
    : environment(of.weak_from_this()), reference(itsReference) {
    ++of.kept;
}

LuaFunction::~LuaFunction() {
    const auto living = environment.lock();
    if (!living) return;
    --living->kept;
    luaL_unref(living->lua, LUA_REGISTRYINDEX, reference);
}

ScriptValue LuaEnvironment::Read(lua_State* thread, int index, int depth) {
    index = lua_absindex(thread, index);
    switch (lua_type(thread, index)) {
        case LUA_TBOOLEAN: return lua_toboolean(thread, index) != 0;
        case LUA_TNUMBER:
            if (lua_isinteger(thread, index)) return static_cast<std::int64_t>(lua_tointeger(thread, index));
            return lua_tonumber(thread, index);
        case LUA_TSTRING: {
            std::size_t length = 0;
            const char* const text = lua_tolstring(thread, index, &length);
            return std::string(text, length);
        }
        case LUA_TFUNCTION: return Keep(thread, index);
        case LUA_TTABLE: break;
        default: return {};
    }
    if (depth == deepestTable || !lua_checkstack(thread, 4)) throw std::runtime_error("a table holds itself");
    std::vector<ScriptRecord::Field> fields;
    for (lua_pushnil(thread); lua_next(thread, index); lua_pop(thread, 1)) {
        if (fields.size() == longestTable) throw std::runtime_error("a table is too long");
        ScriptValue key = Read(thread, -2, deepestTable);
        fields.emplace_back(std::move(key), Read(thread, -1, depth + 1));
    }
    std::ranges::sort(fields, ComesBefore);
    return ScriptRecord(std::move(fields));
}

}  // namespace Quenvel
