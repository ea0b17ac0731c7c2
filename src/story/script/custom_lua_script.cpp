#include "story/script/custom_lua_script.h"

#include <stdexcept>

#include "books/story_texts.h"
#include "story/script/lua_environment.h"

namespace Quenvel {

namespace {

constexpr const char* sequenceType = "sequence";
// More functions than any story needs at the same time. A script that reaches this limit forks endlessly.
constexpr int maxHeldFunctions = 300;

// Lua's errors skip C++ destructors. So this function, which works with C++ objects, leaves an error as a text on the
// stack and returns -1. Its caller raises the error after everything has been cleaned up.
int CallGuarded(lua_State* thread) {
    LuaEnvironment& environment = LuaEnvironment::Of(thread);
    const bool wasLimited = std::exchange(environment.isLimited, false);
    int results = 0;
    try {
        if (environment.isStopped) throw std::runtime_error("the chapter is over");
        const auto& command = *static_cast<const ScriptCommand*>(lua_touserdata(thread, lua_upvalueindex(1)));
        ScriptArguments arguments;
        for (int i = 1; i <= lua_gettop(thread); ++i) arguments.push_back(environment.Read(thread, i));
        if (ScriptSequence sequence = command.call(arguments)) {
            new (lua_newuserdatauv(thread, sizeof(ScriptSequence), 0)) ScriptSequence(std::move(sequence));
            luaL_setmetatable(thread, sequenceType);
            results = 1;
        }
    } catch (const std::exception& error) {
        luaL_where(thread, 1);
        lua_pushstring(thread, error.what());
        lua_concat(thread, 2);
        results = -1;
    }
    environment.isLimited = wasLimited;
    return results;
}

int CallCommand(lua_State* thread) {
    const int results = CallGuarded(thread);
    return results < 0 ? lua_error(thread) : results;
}

int DestroySequence(lua_State* thread) {
    static_cast<ScriptSequence*>(lua_touserdata(thread, 1))->~ScriptSequence();
    return 0;
}

// Continues a thread after a wait. If the sequence failed, its error is on the stack as a text.
int AfterWait(lua_State* thread, int, lua_KContext) {
    if (lua_isnoneornil(thread, 2)) return 0;
    luaL_where(thread, 1);
    lua_pushvalue(thread, 2);
    lua_concat(thread, 2);
    return lua_error(thread);
}

int Await(lua_State* thread) {
    if (lua_isnoneornil(thread, 1)) return 0;
    luaL_checkudata(thread, 1, sequenceType);
    lua_settop(thread, 1);
    lua_pushvalue(thread, 1);
    return lua_yieldk(thread, 1, 0, &AfterWait);
}

std::string TopText(lua_State* thread) {
    const char* const text = lua_tostring(thread, -1);
    return text ? text : "unknown error";
}

}  // namespace

CustomLuaScript::CustomLuaScript(std::vector<ScriptCommand> commands_)
    : commands(std::move(commands_)), environment(std::make_shared<LuaEnvironment>()) {
    lua_State* const lua = environment->lua;
    luaL_newmetatable(lua, sequenceType);
    lua_pushcfunction(lua, &DestroySequence);
    lua_setfield(lua, -2, "__gc");
    lua_pop(lua, 1);

    lua_pushcfunction(lua, &Await);
    lua_setglobal(lua, "await");
    lua_newtable(lua);
    for (const ScriptCommand& command : commands) {
        lua_pushlightuserdata(lua, const_cast<ScriptCommand*>(&command));
        lua_pushcclosure(lua, &CallCommand, 1);
        lua_setfield(lua, -2, std::string(command.name).c_str());
    }
    lua_setglobal(lua, "dialogs");
}

CustomLuaScript::~CustomLuaScript() { Stop(); }

void CustomLuaScript::Stop() {
    environment->isStopped = true;
    threads.CancelAll();
}

void CustomLuaScript::Run(const std::string& name, std::string_view text, std::string_view entry) {
    lua_State* const lua = environment->lua;
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("=" + name).c_str(), "t") != LUA_OK) {
        const std::string problem = TopText(lua);
        lua_pop(lua, 1);
        Failed.Raise(problem);
        return;
    }
    const ScriptClosure definitions = environment->Keep(lua, -1);
    lua_pop(lua, 1);
    Task<bool> loading = RunThread(definitions);
    if (!loading.IsDone()) return Failed.Raise(name + ": waits outside of its blocks");
    if (!loading.Take()) return;

    for (const std::string_view block : {entry, StoryTexts::startBlock}) {
        const bool exists = lua_getglobal(lua, std::string(block).c_str()) == LUA_TFUNCTION;
        const ScriptClosure entryPoint = exists ? environment->Keep(lua, -1) : ScriptClosure();
        lua_pop(lua, 1);
        if (entryPoint) return RunClosure(entryPoint);
    }
    Failed.Raise(name + ": has no block to start with");
}

void CustomLuaScript::RunClosure(ScriptClosure closure) {
    if (!closure || environment->isStopped) return;
    if (environment->heldFunctions < maxHeldFunctions) {
        threads.Run(RunAtEndOfFrame(std::move(closure)));
    } else {
        Stop();
        Failed.Raise("goes too many ways at once");
    }
}

Task<> CustomLuaScript::RunAtEndOfFrame(ScriptClosure closure) {
    co_await EndOfFrame();
    co_await RunThread(std::move(closure));
    environment->Collect();
}

Task<bool> CustomLuaScript::RunThread(ScriptClosure closure) {
    lua_State* const lua = environment->lua;
    if (closure.Function()->environment.lock() != environment) co_return true;
    lua_State* const thread = lua_newthread(lua);
    const ScriptClosure threadReference = environment->Keep(lua, -1);
    lua_pop(lua, 1);
    lua_rawgeti(thread, LUA_REGISTRYINDEX, closure.Function()->reference);

    int arguments = 0;
    int results = 0;
    int immediateWaits = 0;
    while (true) {
        const int status = environment->Resume(thread, arguments, results);
        if (status == LUA_OK || environment->isStopped) co_return true;
        if (status != LUA_YIELD) {
            const std::string problem = TopText(thread);
            Failed.Raise(problem);
            co_return false;
        }
        const ScriptSequence sequence = *static_cast<const ScriptSequence*>(lua_touserdata(thread, -1));
        lua_pop(thread, results);
        std::string problem;
        const double start = FrameLoop::Get().Time();
        try {
            Task<> awaited = sequence();
            // Lets the game continue even if all commands of the script end immediately.
            if (awaited.IsDone() && ++immediateWaits % 100 == 0) co_await NextFrame();
            co_await awaited;
        } catch (const std::exception& error) {
            problem = error.what();
        }
        if (const double end = FrameLoop::Get().Time(); end - start >= 1) longCommandEndedAt = end;
        arguments = problem.empty() ? 0 : 1;
        if (arguments) lua_pushlstring(thread, problem.data(), problem.size());
    }
}

ScriptValue ReadScriptValue(const std::string& lua) {
    static const auto environment = std::make_shared<LuaEnvironment>();
    if (luaL_dostring(environment->lua, ("return " + lua).c_str()) != LUA_OK)
        throw std::runtime_error(TopText(environment->lua));
    ScriptValue value = environment->Read(environment->lua, -1);
    lua_settop(environment->lua, 0);
    return value;
}

}  // namespace Quenvel
