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

// Runs a chapter's script in a sandbox, because it comes from outside the game: it can only calculate and call the
// given commands, as `dialogs.name(…)`. It is stopped if it takes too much memory or runs too long without waiting. All
// threads of the script end with this object.
class CustomLuaScript {
  public:
    explicit CustomLuaScript(std::vector<ScriptCommand> commands);
    ~CustomLuaScript();

    // Loads the script, which defines its blocks, and starts the block `entry`, or "start" if there is no such block.
    void Run(const std::string& name, std::string_view text, std::string_view entry);
    // Runs the closure at the end of the frame, as a thread of its own.
    void RunClosure(ScriptClosure closure);
    void Stop();

    // Whether any thread of the script is running or waiting.
    bool IsRunning() const { return threads.AreRunning(); }
    // The time when the last command of at least a second ended, such as a change of the background. Shorter ones don't
    // count, because a faulty script may repeat them endlessly.
    double LongCommandEndedAt() const { return longCommandEndedAt; }

    // Raised when a thread of the script fails, with a message such as "rainy_street_1:12: …".
    Signal<const std::string&> Failed;

  private:
    Task<> RunAtEndOfFrame(ScriptClosure closure);
    Task<bool> RunThread(ScriptClosure closure);  // false if it failed

    const std::vector<ScriptCommand> commands;
    const std::shared_ptr<LuaEnvironment> environment;
    double longCommandEndedAt = 0;
    Tasks threads;
};

// Parses a value in Lua syntax, such as a table of answers. For tests.
ScriptValue ReadScriptValue(const std::string& lua);

}  // namespace Quenvel
