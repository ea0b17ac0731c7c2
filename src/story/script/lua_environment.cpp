#include "story/script/lua_environment.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <stdexcept>

namespace Quenvel {

namespace {

constexpr std::size_t maxMemory = 64 << 20;
// CPU time of the game's thread, in seconds. A chapter needs a few hundredths of a second.
constexpr double maxRunSeconds = 0.5;  // between two waits
constexpr double maxTotalSeconds = 1;
constexpr int instructionsBetweenChecks = 10;
constexpr int maxTableDepth = 8;
constexpr std::size_t maxTableSize = 1000;
constexpr std::size_t maxTextLength = 1 << 13;
constexpr std::size_t maxBytesPassed = 4 << 20;  // to all commands of a chapter

double CpuSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Some library functions can run almost endlessly within one instruction, where the time limit isn't checked. These
// guards check the arguments first.
int CallLibrary(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
    return lua_gettop(lua);
}

// A library function that calls another one many times does so within one instruction. This adds a function in Lua
// between them, which is subject to the time limit.
void CallThroughLua(lua_State* lua, int argument) {
    if (!lua_iscfunction(lua, argument)) return;
    luaL_loadstring(lua, "local call = ... return function(...) return (call(...)) end");
    lua_pushvalue(lua, argument);
    lua_call(lua, 1, 1);
    lua_replace(lua, argument);
}

int RepeatText(lua_State* lua) {
    if (luaL_len(lua, 1) > 0 || (!lua_isnoneornil(lua, 3) && luaL_len(lua, 3) > 0)) return CallLibrary(lua);
    lua_pushliteral(lua, "");
    return 1;
}

// In the worst case, each repetition in a pattern is tried with every length, from every position in the text.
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
    CallThroughLua(lua, 3);  // the replacement of `gsub`
    return CallLibrary(lua);
}

// The length of a list with holes can be any number.
int ChangeList(lua_State* lua) {
    constexpr lua_Integer maxLength = 1'000'000;
    if (luaL_len(lua, 1) > maxLength) return luaL_error(lua, "the list is too long");
    return CallLibrary(lua);
}

// By default, texts are compared within one instruction. A comparison in Lua is subject to the time limit.
int SortList(lua_State* lua) {
    if (lua_isnoneornil(lua, 2)) {
        lua_settop(lua, 1);
        luaL_loadstring(lua, "local a, b = ... return a < b");
    }
    CallThroughLua(lua, 2);
    return ChangeList(lua);
}

struct Guard {
    const char* library;
    const char* function;
    lua_CFunction guard;  // nullptr removes the function
};
constexpr Guard guards[] = {
    {"string", "dump", nullptr},     {"string", "rep", &RepeatText},   {"string", "find", &MatchText},
    {"string", "match", &MatchText}, {"string", "gmatch", &MatchText}, {"string", "gsub", &MatchText},
    {"table", "move", nullptr},      {"table", "insert", &ChangeList}, {"table", "remove", &ChangeList},
    {"table", "sort", &SortList},
};

bool IsLess(const ScriptRecord::Field& a, const ScriptRecord::Field& b) {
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
    lua_newtable(lua);  // will be the table of globals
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
    const std::size_t freed = block ? oldSize : 0;  // without a block, `oldSize` is the type of the new object
    if (newSize == 0) {
        std::free(block);
        self.used -= freed;
        return nullptr;
    }
    if (self.isLimited && newSize > freed && self.used - freed + newSize > maxMemory) return nullptr;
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
    const double start = CpuSeconds();
    runEnd = start + std::min(maxRunSeconds, maxTotalSeconds - secondsUsed);
    const auto checkTime = [](lua_State* running, lua_Debug*) {
        if (CpuSeconds() > Of(running).runEnd) luaL_error(running, "the script goes on without an end");
    };
    lua_sethook(thread, checkTime, LUA_MASKCOUNT, instructionsBetweenChecks);
    const bool wasLimited = std::exchange(isLimited, true);
    const int status = lua_resume(thread, nullptr, arguments, &results);
    isLimited = wasLimited;
    secondsUsed += CpuSeconds() - start;
    return status;
}

void LuaEnvironment::Collect() {
    const double start = CpuSeconds();
    lua_gc(lua, LUA_GCCOLLECT);
    secondsUsed += CpuSeconds() - start;
}

ScriptClosure LuaEnvironment::Keep(lua_State* thread, int index) {
    lua_pushvalue(thread, index);
    return ScriptClosure(std::make_shared<LuaFunction>(*this, luaL_ref(thread, LUA_REGISTRYINDEX)));
}

LuaFunction::LuaFunction(LuaEnvironment& owner, int reference)
    : environment(owner.weak_from_this()), reference(reference) {
    ++owner.heldFunctions;
}

LuaFunction::~LuaFunction() {
    const auto owner = environment.lock();
    if (!owner) return;
    --owner->heldFunctions;
    luaL_unref(owner->lua, LUA_REGISTRYINDEX, reference);
}

ScriptValue LuaEnvironment::Read(lua_State* thread, int index, int depth) {
    index = lua_absindex(thread, index);
    const std::size_t length = lua_type(thread, index) == LUA_TSTRING ? lua_rawlen(thread, index) : 0;
    bytesPassed += sizeof(ScriptValue) + length;
    if (length > maxTextLength || bytesPassed > maxBytesPassed)
        throw std::runtime_error("the arguments of a command are too large");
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
    if (depth == maxTableDepth || !lua_checkstack(thread, 4)) throw std::runtime_error("a table contains itself");
    std::vector<ScriptRecord::Field> fields;
    for (lua_pushnil(thread); lua_next(thread, index); lua_pop(thread, 1)) {
        if (fields.size() == maxTableSize) throw std::runtime_error("a table is too long");
        ScriptValue key = Read(thread, -2, maxTableDepth);
        fields.emplace_back(std::move(key), Read(thread, -1, depth + 1));
    }
    std::ranges::sort(fields, IsLess);
    return ScriptRecord(std::move(fields));
}

}  // namespace Quenvel
