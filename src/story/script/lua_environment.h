#pragma once

#include <lua.hpp>
#include <memory>
#include <string>

#include "story/script/script_value.h"

namespace Quenvel {

// A Lua state with the functions that calculate and nothing else: no files, no loading of code, no metatables.
struct LuaEnvironment : std::enable_shared_from_this<LuaEnvironment> {
    LuaEnvironment();
    ~LuaEnvironment();
    LuaEnvironment(const LuaEnvironment&) = delete;
    LuaEnvironment& operator=(const LuaEnvironment&) = delete;

    // The value at this place of the stack, copied. Throws for tables that are too deep or too large to be meant.
    ScriptValue Read(lua_State* thread, int index, int depth = 0);
    ScriptClosure Keep(lua_State* thread, int index);

    static LuaEnvironment& Of(lua_State* thread);

    // Runs a function with its arguments on top of the stack, or goes on after a wait. Too much work is an error.
    int Resume(lua_State* thread, int arguments, int& results);
    void Collect();  // frees what the script no longer holds

    lua_State* lua = nullptr;
    // The memory limit holds while the script itself runs: what we do with the state never fails halfway.
    bool isLimited = false;
    bool isOver = false;  // no command works any more
    int kept = 0;         // functions of the script in our hands: threads, and answers that lead on

  private:
    static void* Allocate(void* environment, void* block, std::size_t oldSize, std::size_t newSize);

    std::size_t used = 0;
    std::size_t given = 0;  // to commands so far
    double worked = 0;      // seconds so far
    double runEnd = 0;
};

// A function of the script, kept from being collected.
struct LuaFunction {
    LuaFunction(LuaEnvironment& of, int itsReference);
    ~LuaFunction();
    std::weak_ptr<LuaEnvironment> environment;
    int reference;
};

}  // namespace Quenvel
