#include "story/script/lua_environment.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <stdexcept>

namespace Quenvel {

namespace {

constexpr std::size_t memoryLimit = 64 << 20;
// Of the game's thread, in seconds; a chapter needs a few hundredths of one.
constexpr double longestRun = 0.5;  // between two waits
constexpr double longestInAll = 1;
constexpr int stepsBetweenLooks = 10;
constexpr int deepestTable = 8;
constexpr std::size_t longestTable = 1000;
constexpr std::size_t longestText = 1 << 13;
constexpr std::size_t maxGiven = 4 << 20;  // to all commands of a chapter

double SecondsWorked() {
    timespec worked{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &worked);
    return static_cast<double>(worked.tv_sec) + static_cast<double>(worked.tv_nsec) / 1e9;
}

// Some functions of the library can go on for ever within one step. These look at what they are given first.
int CallLibrary(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
    return lua_gettop(lua);
}

int RepeatText(lua_State* lua) {
    if (luaL_len(lua, 1) > 0 || (!lua_isnoneornil(lua, 3) && luaL_len(lua, 3) > 0)) return CallLibrary(lua);
    lua_pushliteral(lua, "");
    return 1;
}

// Each repeat in a pattern is tried with as many letters as the text has, from each place in it.
int MatchText(lua_State* lua) {
    constexpr double maxTries = 3e8;
    std::size_t length = 0;
    luaL_checklstring(lua, 1, &length);
    std::size_t size = 0;
    const char* const pattern = luaL_checklstring(lua, 2, &size);
    int repeats = size > 0 && pattern[0] == '^' ? 0 : 1;
    for (std::size_t i = 0; i < size; ++i) {
        const char next = pattern[i + 1];
        repeats += std::string_view("*+-?").find(pattern[i]) != std::string_view::npos ||
                   (pattern[i] == '%' && (next == 'b' || (next >= '0' && next <= '9')));
    }
    if (std::pow(length, repeats) * static_cast<double>(size) > maxTries)
        return luaL_error(lua, "the text is too long for this pattern");
    return CallLibrary(lua);
}

// A list with holes can seem to have any length.
int ChangeList(lua_State* lua) {
    constexpr lua_Integer longestList = 1'000'000;
    if (luaL_len(lua, 1) > longestList) return luaL_error(lua, "the list is too long");
    return CallLibrary(lua);
}

// Texts are compared within one step. As a function of the script the order is looked at like the rest.
int SortList(lua_State* lua) {
    if (lua_isnoneornil(lua, 2)) {
        lua_settop(lua, 1);
        luaL_loadstring(lua, "local a, b = ... return a < b");
    }
    return ChangeList(lua);
}

struct Guard {
    const char* library;
    const char* function;
    lua_CFunction guard;  // none: scripts don't have it
};
constexpr Guard guards[] = {
    {"string", "dump", nullptr},     {"string", "rep", &RepeatText},   {"string", "find", &MatchText},
    {"string", "match", &MatchText}, {"string", "gmatch", &MatchText}, {"string", "gsub", &MatchText},
    {"table", "move", nullptr},      {"table", "insert", &ChangeList}, {"table", "remove", &ChangeList},
    {"table", "sort", &SortList},
};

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
    for (const auto& [library, function, guard] : guards) {
        lua_getfield(lua, 2, library);
        if (guard) {
            lua_getfield(lua, 3, function);
            lua_pushcclosure(lua, guard, 1);
        } else {
            lua_pushnil(lua);
        }
        lua_setfield(lua, 3, function);
        lua_settop(lua, 2);
    }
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

LuaEnvironment& LuaEnvironment::Of(lua_State* thread) {
    void* environment = nullptr;
    lua_getallocf(thread, &environment);
    return *static_cast<LuaEnvironment*>(environment);
}

int LuaEnvironment::Resume(lua_State* thread, int arguments, int& results) {
    const double begin = SecondsWorked();
    runEnd = begin + std::min(longestRun, longestInAll - worked);
    const auto look = [](lua_State* running, lua_Debug*) {
        if (SecondsWorked() > Of(running).runEnd) luaL_error(running, "the script goes on without an end");
    };
    lua_sethook(thread, look, LUA_MASKCOUNT, stepsBetweenLooks);
    const bool before = std::exchange(isLimited, true);
    const int status = lua_resume(thread, nullptr, arguments, &results);
    isLimited = before;
    worked += SecondsWorked() - begin;
    return status;
}

void LuaEnvironment::Collect() {
    const double begin = SecondsWorked();
    lua_gc(lua, LUA_GCCOLLECT);
    worked += SecondsWorked() - begin;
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
    const std::size_t length = lua_type(thread, index) == LUA_TSTRING ? lua_rawlen(thread, index) : 0;
    given += sizeof(ScriptValue) + length;
    if (length > longestText || given > maxGiven) throw std::runtime_error("a command is given too much");
    switch (lua_type(thread, index)) {
        case LUA_TBOOLEAN: return lua_toboolean(thread, index) != 0;
        case LUA_TNUMBER:
            if (lua_isinteger(thread, index)) return static_cast<std::int64_t>(lua_tointeger(thread, index));
            return lua_tonumber(thread, index);
        case LUA_TSTRING: return std::string(lua_tostring(thread, index), length);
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
