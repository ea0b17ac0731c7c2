#pragma once

#include <lua.hpp>
#include <memory>
#include <string>

#include "story/script/script_value.h"

namespace Quenvel {

// A Lua state in which scripts can only calculate: without files, loading of code or metatables.
struct LuaEnvironment : std::enable_shared_from_this<LuaEnvironment> {
    LuaEnvironment();
    ~LuaEnvironment();
    LuaEnvironment(const LuaEnvironment&) = delete;
    LuaEnvironment& operator=(const LuaEnvironment&) = delete;

    // Returns a copy of the value at this index of the stack. Throws if a table is too deep or too large.
    ScriptValue Read(lua_State* thread, int index, int depth = 0);
    ScriptClosure Keep(lua_State* thread, int index);

    static LuaEnvironment& Of(lua_State* thread);

    // Starts the function below its arguments on the stack, or continues it after a wait. Running for too long is an
    // error.
    int Resume(lua_State* thread, int arguments, int& results);
    void Collect();  // runs the garbage collector

    lua_State* lua = nullptr;
    // Whether the memory limit applies. It does only while the script itself runs, so that our own calls never fail
    // halfway.
    bool isLimited = false;
    bool isStopped = false;  // all commands fail from now on
    int heldFunctions = 0;   // functions of the script that C++ holds: threads and blocks of answers

  private:
    static void* Allocate(void* environment, void* block, std::size_t oldSize, std::size_t newSize);

    std::size_t used = 0;
    std::size_t bytesPassed = 0;  // bytes passed to commands so far
    double secondsUsed = 0;       // CPU time of the script so far
    double runEnd = 0;            // CPU time at which the current run is stopped
};

// Protects a function of the script from the garbage collector.
struct LuaFunction {
    LuaFunction(LuaEnvironment& owner, int reference);
    ~LuaFunction();
    std::weak_ptr<LuaEnvironment> environment;
    int reference;
};

}  // namespace Quenvel
