#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "story/script/script_command.h"

namespace Quenvel {

struct LuaEnvironment;

// Runs a chapter's script. It comes from outside, so it can do nothing but calculate and call the given commands, as
// `dialogs.name(…)`, and it ends when it takes too much memory or runs on without waiting. Everything that it started
// ends with this object.
class CustomLuaScript {
  public:
    explicit CustomLuaScript(std::vector<ScriptCommand> commands);
    ~CustomLuaScript();

    // The script defines its blocks; then the story begins at the entry, or at the start when there is no such block.
    void Run(const std::string& name, std::string_view text, std::string_view entry);
    // At the end of this frame, as a thread of its own.
    void RunClosure(ScriptClosure closure);
    void Stop();

    // Whether any of its threads is still at work, or waits.
    bool IsRunning() const { return threads.AreRunning(); }

    // A thread of the script ended with a fault: "rainy_street_1:12: …".
    Signal<const std::string&> Failed;

  private:
    Task<> RunAtEndOfFrame(ScriptClosure closure);
    Task<bool> RunThread(ScriptClosure closure);  // false when it failed

    const std::vector<ScriptCommand> commands;
    const std::shared_ptr<LuaEnvironment> environment;
    Tasks threads;
};

// Reads one value as Lua writes it, such as a table of answers. For tests and tools.
ScriptValue ReadScriptValue(const std::string& lua);

}  // namespace Quenvel
